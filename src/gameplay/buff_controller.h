#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/ref.h"
#include "shared/buff_data.h"
#include "shared/buff_stat.h"

class HotelUpgradeBase;
struct ActiveSkinChanged;

// A buff that is in force. It knows which numbers it changed, and gives back exactly those.
class BuffAbility {
public:
    explicit BuffAbility(const BuffData& data);

    void BuffActivated();
    void BuffDeactivated();

private:
    std::vector<BuffStat*> stats;  // of the whole game, or of the upgrade
    Ref<HotelUpgradeBase> upgrade;
    bool isOfUpgrade;
    float added, multiplier;
};

// Puts the buffs of the skins that the staff wears into force while a hotel is open.
class BuffController : public Tracked {
public:
    void AddEquipedSkinsBuffs();
    void RemoveEquipedSkinsBuffs();
    void Subscribe();
    void Unsubscribe();

    void AddActiveBuff(const BuffData& data);
    void RemoveActiveBuff(const std::string& id);

private:
    void OnActiveSkinChanged(const ActiveSkinChanged& event);

    std::map<std::string, BuffAbility> _activeBuffs;  // by their UniqueId
};
