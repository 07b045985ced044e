#pragma once

#include "engine/core/open_enum.h"

// What can be upgraded in a hotel. A hotel may have several of one type, told apart by their number.
enum class HotelUpgradeType {
    None, Cleaner, GuestRoom, ReceptionDesk, DrinkGenerator, DrinkItem, FoodGenerator, FoodItem, Bathrobe, TaxiStation,
    DrinkIngredients, LocationSpecial, MemoryPhoto, RelaxZone, FuelAutoGenerator, ProductionResource, Transport, HotelService,
    Inspector,
};
DESCRIBE_OPEN_ENUM(HotelUpgradeType, None, Cleaner, GuestRoom, ReceptionDesk, DrinkGenerator, DrinkItem, FoodGenerator, FoodItem, Bathrobe,
                   TaxiStation, DrinkIngredients, LocationSpecial, MemoryPhoto, RelaxZone, FuelAutoGenerator, ProductionResource, Transport,
                   HotelService, Inspector);
