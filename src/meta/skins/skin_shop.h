#pragma once

#include <string>

#include "shared/resource_type.h"

struct SkinData;
struct SkinObtainWayData;

// The way to a skin that counts now: one that comes with an offer has others before the first such offer and after it.
const SkinObtainWayData& GetActualObtainWayData(const SkinData& skin);

ResourceType GetSellResourceType(const SkinObtainWayData& way);  // Unknown where it isn't bought
bool IsForSale(const SkinObtainWayData& way);  // for real money only while the store answers
std::string GetTargetString(const SkinObtainWayData& way);       // "250", "level 12"
std::string GetObtainText(const SkinData& skin);                 // "Win 40 levels in all"

// Pays for a skin, unlocks it and puts it on; or leads to where it is sold.
void BuySkin(const std::string& characterName, const SkinData& skin);
