/*
 * Finds the pictures of an item by its name. Sprite and BubbleSprite get the row from TypeData and
 * let PictureOfLevel choose from one of its lists. Nothing is kept between calls, so each gives
 * the look of the level saved at that moment.
 */
#include "gameplay/items/item_specifier.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/draw/picture.h"
#include "gameplay/upgrades/location_upgrades.h"

REGISTER(ItemSpecifier);

namespace {

// The last picture serves all higher levels. Items without an upgrade have one look.
Picture* PictureOfLevel(const ItemTypeData* row, const std::vector<Ref<Picture>>& pictures) {
    if (pictures.empty()) return nullptr;
    if (row->upgradeDependence == HotelUpgradeType::None) return pictures.front();
    // With 3 pictures, level 1 takes index 1 and level 4 takes index 2. The size is unsigned, so
    // the subtraction needs the check for an empty list above.
    return pictures[std::min<std::size_t>(SavedUpgradeLevel(row->upgradeDependence, row->numberInType), pictures.size() - 1)];
}

}  // namespace

const ItemTypeData* ItemSpecifier::TypeData() const {
    const LocationConfig* location = LocationConfig::Instance();
    if (!location) return nullptr;
    const auto row = location->itemsConfig.find(Name);
    // Points into the location's own table, so it mustn't be kept longer than that.
    return row == location->itemsConfig.end() ? nullptr : &row->second;
}

Picture* ItemSpecifier::Sprite() const {
    const ItemTypeData* row = TypeData();
    return row ? PictureOfLevel(row, row->spriteList) : nullptr;
}

Picture* ItemSpecifier::BubbleSprite() const {
    const ItemTypeData* row = TypeData();
    return row ? PictureOfLevel(row, row->bubbleSpriteList) : nullptr;
}

Picture* ItemSpecifier::Icon() const {
    Picture* bubble = BubbleSprite();
    return bubble ? bubble : Sprite();
}
