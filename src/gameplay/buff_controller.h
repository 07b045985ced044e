#pragma once

// Puts the buffs of the skins that the staff wears into force while a level runs. No skin has any yet.
class BuffController {
public:
    void AddEquipedSkinsBuffs() {}
    void RemoveEquipedSkinsBuffs() {}
    void Subscribe() {}
    void Unsubscribe() {}
};
