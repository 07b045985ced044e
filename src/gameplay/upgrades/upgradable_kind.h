#pragma once

#include "engine/core/component.h"

class BaseUpgradeController;

// The order in which stations show their new levels before play begins.
enum class RevealOrder {
    ComplexGenerators, TimedGenerators, Generators, AutoGenerators, Services, TimedServices, ItemUsers, Productions, ProductionResources,
    FuelGenerators, CookGenerators, Reception, OnsiteServices, TaxiStations,
};

// A kind of station that follows an upgrade. It adds itself, in its .cpp, and speaks for all its descendants that don't:
//
//     static const bool isUpgradable =
//         UpgradableKind::Add<ItemGenerator, &ItemGenerator::upgradeController, &ItemGenerator::ApplyUpgradesToGenerator>(RevealOrder::Generators);
struct UpgradableKind {
    RevealOrder order;
    const Type& (*type)();
    BaseUpgradeController* (*binding)(Component& station);
    void (*apply)(Component& station);  // takes over the level

    template <class Station, auto Binding, auto Apply>
    static bool Add(RevealOrder order) {
        Add({order, [] () -> const Type& { return TypeOf<Station>(); },
             [](Component& station) -> BaseUpgradeController* { return (static_cast<Station&>(station).*Binding).Get(); },
             [](Component& station) { (static_cast<Station&>(station).*Apply)(); }});
        return true;
    }

    static const UpgradableKind* Of(const Component& station);  // none: it follows no upgrade

private:
    static void Add(const UpgradableKind& kind);
};
