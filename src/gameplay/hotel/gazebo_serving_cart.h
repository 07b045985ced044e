#pragma once

#include <string>
#include <vector>

#include "gameplay/operation/playable_entity.h"

class GazeboHoneymoon;
class Item;
class RequestConfig;
class SpriteRenderer;

// Where something on the cart lies.
struct CartItemsInfo {
    std::string ItemId;  // what lies there; empty: nothing
    Ref<SpriteRenderer> itemSprite;

    void Show(const std::string& item);

    DESCRIBE(CartItemsInfo, (), (itemSprite))
};

// Has all that the newly-weds will wish for in a level. Staff stop here on their way to the gazebo.
class GazeboServingCart : public PlayableEntityOverTime {
public:
    Ref<GazeboHoneymoon> gazeboRef;
    std::vector<CartItemsInfo> itemsInfo;  // one for each wish of the couple

    void FillItemList(const std::vector<Ref<RequestConfig>>& kinds);  // in the order in which they will wish; once a level

    void OnMouseTapBehavior(bool fromBubble) override;  // means the gazebo
    void OnEnd(Employee& employee, TaskStatus status) override;
    void TakeBack(Employee& employee);  // what the couple didn't get

protected:
    void Wake() override;
    void OnTapped() override { OnMouseTapBehavior(false); }

private:
    void OnGameClear();

    std::vector<Ref<Item>> staticCartItemsList;  // all that was laid out
    std::vector<Ref<Item>> dynamicCartItems;     // what is still there

    DESCRIBE(GazeboServingCart, (PlayableEntityOverTime), (gazeboRef, itemsInfo))
};
