/*
 * Loads a hotel's decoration table by the hotel's enum name and hands out its list.
 */
#include "framework/config/hotel_decorations.h"

#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/draw/picture.h"

REGISTER(DecorationSet);
REGISTER(DecorationType);
REGISTER(HotelDecorations);

HotelDecorations* HotelDecorations::Of(HotelName hotel) { return Assets::Load<HotelDecorations>("decorations/" + EnumName(hotel)); }

std::vector<DecorationType>& HotelDecorations::DataOf(HotelName hotel) {
    // Shared by the hotels without a table and returned by reference, so callers must not add to
    // it.
    static std::vector<DecorationType> none;
    HotelDecorations* table = Of(hotel);
    return table ? table->decorationData : none;
}
