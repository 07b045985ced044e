#pragma once

#include <string>
#include <vector>

#include "framework/config/hotel_decorations.h"

// What a hotel's decorations offer its player now.

bool IsOpen(const DecorationSet& look);  // in the hotel where the player is

// The first look of a thing that the player still lacks, or none.
const DecorationSet* FindNextLook(HotelName hotel, int thing);

// Is there one that is open, and that the wallet can pay?
bool CanGetAnyLook(HotelName hotel);

// It is open, and the video or the store is there.
bool IsSoldNow(const DecorationSet& look);

std::string GetBubbleText(const DecorationSet* nextLook);
std::string GetPriceText(const DecorationSet& look);
