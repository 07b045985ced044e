#pragma once

#include <vector>

#include "engine/core/geometry.h"
#include "gameplay/characters/personality.h"
#include "gameplay/staff/hands_inventory.h"

class SelfGoItemRequestConfig;

// Has no tasks of his own: his kitchen tells him what is missing, and his "Logic" tree asks for it.
class Cook : public Personality, public IHandsInventory {
public:
    Callbacks<> OnRequestCompleted;
    std::vector<Ref<SceneObject>> itemPositions;  // hands

    void Init() { _cookStartPosition = Object().LocalPosition(); }
    void SetRequest(SelfGoItemRequestConfig* config);
    void ResetRequest();  // he has it
    bool HasItemRequest() const;

    bool PickUpItem(SceneObject& item) override;
    SceneObject* UseItem(const ItemSpecifier& specifier, bool dontDestroy) override;
    SceneObject* GetCarriedItemByType(const ItemSpecifier& specifier) const override;
    void DropItem(const ItemSpecifier& specifier) override { UseItem(specifier, false); }
    void DropItem(int hand) override;
    void DropAllItems() override;

protected:
    void Wake() override;

private:
    void OnGameStart();
    void OnGameClear();
    void UpdateItems();

    std::vector<Ref<SceneObject>> itemsList;  // in the order of the hands
    Ref<SelfGoItemRequestConfig> itemRequestConfig;
    Vec2 _cookStartPosition;

    DESCRIBE(Cook, (Personality), (itemPositions, ResetRequest, HasItemRequest))
};
