/*
 * Holds the scene of a hotel against the tables, configs and written level files that refer to it,
 * and gathers what doesn't match as lines of text. CheckHotels looks at the announcements of
 * events first, then gives a hotel that has levels and a scene to a HotelCheck, whose constructor
 * does all the work. It walks through the scene once while Learn notes down rooms, stations,
 * makers and the like. Later checks look up wishes and levels in these notes, so the walk must be
 * over before they begin. The list of faults is shared, and survives a hotel that breaks off with
 * a DataError.
 */
#include "tables/hotel_check.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/base/files.h"
#include "engine/core/callee.h"
#include "engine/core/enums.h"
#include "engine/core/scenes.h"
#include "engine/core/templates.h"
#include "engine/motion/animator.h"
#include "engine/motion/animator_controller.h"
#include "engine/motion/clip_player.h"
#include "engine/ui/collider.h"
#include "engine/ui/localization.h"
#include "engine/ui/rect_transform.h"
#include "framework/config/service_configs.h"
#include "session/game_session_controller.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/characters/personality.h"
#include "gameplay/hotel/gazebo_serving_cart.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/items/item.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/operation/playable_entity.h"
#include "gameplay/requests/requests_queue.h"
#include "stations/items/expirable_item_generator.h"
#include "stations/items/item_generator.h"
#include "stations/items/item_storage.h"
#include "stations/items/item_user.h"
#include "stations/services/inspector_service.h"
#include "gameplay/upgrades/partly_upgrade_unlocker.h"
#include "gameplay/upgrades/upgrade_controllers.h"
#include "meta/boosters/gameplay_boosters_layout.h"
#include "meta/events/event_graphics.h"
#include "tables/level_row.h"
#include "tables/writers.h"

namespace {

Json ReadJson(const std::string& path) { return ParseJson(ReadData(path), "data/" + path); }

// An object comes before its children, and children in their order. Learn relies on this order
// where the first of several finds is kept.
template <class Visit>
void VisitComponents(SceneObject& object, const Visit& visit) {
    for (Component* component : object.Components()) visit(*component);
    for (SceneObject* child : object.Children()) VisitComponents(*child, visit);
}

const SceneObject* RootOf(const SceneObject& object) { return object.Parent() ? RootOf(*object.Parent()) : &object; }

// How much of the smaller box lies in the other one.
float SharedPart(const Box& a, const Box& b) {
    // Without this return, boxes apart in both directions would have a negative width and a
    // negative height, whose product looks like a real overlap.
    if (!a.Overlaps(b)) return 0;
    const float width = std::min(a.Right(), b.Right()) - std::max(a.x, b.x), height = std::min(a.Top(), b.Top()) - std::max(a.y, b.y);
    // A box of 2 by 2 at (0, 0) and one of 4 by 4 at (1, 1) share 1 of the smaller one's 4, so
    // 0.25. A small box wholly inside a big one gives 1, which a share of the bigger one would
    // hide.
    return width * height / std::min(a.width * a.height, b.width * b.height);
}

// An empty name means that the component makes nothing, and Learn then leaves it out of the
// makers.
std::string ItemOf(const Component& station) {
    if (const auto* storage = dynamic_cast<const ItemStorage*>(&station)) return storage->itemSpecifier.Name;
    if (const auto* generator = dynamic_cast<const ItemGenerator*>(&station)) return generator->result.Name;
    if (const auto* generator = dynamic_cast<const ExpirableItemGenerator*>(&station)) return generator->resultItem.Name;
    return {};
}

// A level in which guests wish for something.
struct Evening {
    const LevelRow& row;
    LevelDifficulty difficulty;
    int number;  // from 1, in the hotel or the live event
    bool isInEvent;
};

// One hotel whose scene exists, with the live events that take place there.
class HotelCheck {
public:
    HotelCheck(const LocationSettings& hotel, const GameEventsConfig& events, std::vector<std::string>& faults)
        : hotel(hotel), scene("data/scenes/" + hotel.LocationMainScene + ".json"), faults(faults) {
        // Clips are checked during this walk already, as CheckCalls needs nothing from the notes.
        // The other checks wait: the boosters or an unlocker may stand further down in the scene
        // than a station that depends on them.
        for (SceneObject* root : Templates::BuildScene("scenes/" + hotel.LocationMainScene)) VisitComponents(*root, [&](Component& component) { Learn(component); });
        // Nearly all that follows reads `location` without asking whether it is there. The
        // exception ends the check of this hotel alone, since CheckHotels catches it and goes on
        // with the next one.
        if (!location) throw DataError(scene + ": no GameSessionController has a locationConfig");
        for (const SceneObject* station : stations) CheckPlace(*station);
        CheckTapAreas();
        for (const BaseUpgradeController* binding : bindings)
            if (!UpgradeOf(*binding)) Note(scene, binding->Object().Path() + ": the hotel has no upgrade " + EnumName(binding->upgradeType));
        for (const auto& [name, item] : location->itemsConfig) CheckTemplate(name, item);
        for (const Ref<HotelUpgradeBase>& upgrade : location->HotelUpgrades()->setOfUpgradesForHotel)
            for (const std::string& text : {upgrade->upgradeName, upgrade->upgradeDescription})
                if (!Localization::Has("UpgradesWindowTab/" + text)) Note("data/texts", "there is no UpgradesWindowTab/" + text);
        for (const DifficultyChapters& difficulty : hotel.Difficulties) CheckLevels(EnumName(difficulty.Difficulty), difficulty.Difficulty, false);
        // An event is checked with the hotel where it takes place, as its levels need the stations
        // of that scene.
        for (const GameEventsConfig::EventConfig& event : events.EventsConfig)
            if (event.EventLocation == hotel.Name) CheckEvent(event.EventName);
    }

private:
    // What is wrong in each of its levels is said once.
    void Note(const std::string& place, const std::string& fault) {
        // Many levels share a wish, and harder levels share the row of their starting one, so the
        // same line would come up again and again. The search also covers what earlier hotels have
        // added.
        if (std::string line = place + ": " + fault; std::ranges::find(faults, line) == faults.end()) faults.push_back(std::move(line));
    }
    void Note(const Evening& evening, const std::string& fault) { Note(evening.row.row.place, evening.row.LevelBehavior + ": " + fault); }

    // The casts are separate questions and not alternatives, as one component may be several of
    // these things: a station can be a PlayableEntity and a maker at once. Of several sessions,
    // inspector's places or carts the last one counts, while `places` and `makers` keep the first
    // of a name, because emplace doesn't overwrite.
    void Learn(Component& component) {
        if (const auto* session = dynamic_cast<GameSessionController*>(&component)) location = session->locationConfig;
        if (const auto* room = dynamic_cast<GuestRoom*>(&component)) rooms.insert(EnumName(room->type));
        if (const auto* point = dynamic_cast<PathPoint*>(&component)) places.emplace(point->pointName, point);
        if (const auto* dressing = dynamic_cast<LiveEventGraphics*>(&component)) dressedFor.insert(dressing->eventName);
        if (const auto* unlocker = dynamic_cast<PartlyUpgradeUnlocker*>(&component)) unlockers.push_back(unlocker);
        if (const auto* binding = dynamic_cast<BaseUpgradeController*>(&component)) bindings.push_back(binding);
        if (const auto* station = dynamic_cast<InspectorService*>(&component)) inspection = station;
        if (const auto* station = dynamic_cast<GazeboServingCart*>(&component)) cart = station;
        if (dynamic_cast<RequestsQueue*>(&component)) hasBoard = true;
        if (const auto* station = dynamic_cast<const ItemUser*>(&component)) takers.insert(station->itemSpecifier.Name);
        if (const std::string item = ItemOf(component); !item.empty()) makers.emplace(item, &component);
        if (dynamic_cast<PlayableEntity*>(&component)) stations.push_back(&component.Object());
        if (dynamic_cast<GameplayBoostersLayout*>(&component)) boosters = component.Object().Rect();
        const auto* animator = dynamic_cast<Animator*>(&component);
        // An Animator may come to play any clip of its controller, so all of them are checked. Of
        // a ClipPlayer it is just the clip that it is set to, and none if its clips don't have
        // that one.
        if (animator && animator->controller)
            for (const Clip& clip : animator->controller->clips) CheckCalls(clip, *animator);
        const auto* player = dynamic_cast<ClipPlayer*>(&component);
        if (const Clip* clip = player && player->clips ? player->clips->FindClip(player->clip) : nullptr) CheckCalls(*clip, *player);
    }

    void CheckPlace(const SceneObject& station) {
        constexpr Vec2 Reach{9.3f, 5.1f};  // from the middle of the picture almost to its corner
        // A station without a collider has no place to be tapped, so there is nothing to judge.
        const auto* area = station.GetComponent<BoxCollider2D>();
        if (!area) return;
        // Only the middle of the area counts, so a station may stick out over the edge. At x = 8
        // with an offset of 2 the middle is at 10, beyond 9.3, and is noted.
        const Vec2 middle = station.Position() + area->offset;
        if (std::abs(middle.x) > Reach.x || std::abs(middle.y) > Reach.y) Note(scene, station.Path() + ": lies where nobody taps it");
        // In a scene that nobody has seen yet, the interface counts in its own units.
        if (boosters && boosters->Contains(middle * (1 / RectTransform::WorldUnit))) Note(scene, station.Path() + ": lies under the buttons of the boosters");
    }

    // Rooms lie behind the stations, and guests come and go.
    void CheckTapAreas() {
        constexpr float Share = 0.1f;  // of the smaller one
        std::vector<const BoxCollider2D*> areas;
        for (const SceneObject* station : stations) {
            const auto* area = station->GetComponent<BoxCollider2D>();
            // Skipped areas aren't put into `areas` either, so nothing later is compared with
            // them.
            if (!area || !area->IsEnabled() || station->GetComponentInParents<GuestRoom>() || station->GetComponentInParents<Personality>()) continue;
            // Parts under the same root may overlap, since they belong to one thing. For two areas
            // of 1 by 1 under different roots, a common part of 0.1 still passes and one of 0.12
            // is noted.
            for (const BoxCollider2D* other : areas)
                if (RootOf(other->Object()) != RootOf(*station) && SharedPart(area->Bounds(), other->Bounds()) > Share)
                    Note(scene, station->Path() + " and " + other->Object().Path() + " are tapped in the same place");
            // Added after the comparison, so that an area doesn't meet itself and two areas are
            // compared once.
            areas.push_back(area);
        }
    }

    // What scenes and templates call was looked for when they were built.
    void CheckCalls(const Clip& clip, const Component& moved) {
        for (const Clip::Call& call : clip.calls) {
            // A call without an object is meant for the one that the clip moves; otherwise the
            // name is looked up from there. The method must also take as many arguments as the
            // call brings, or it counts as no answer.
            SceneObject* target = call.object.empty() ? &moved.Object() : moved.Object().Find(call.object);
            if (!target || !Callee::Find(*target, call.method).Takes(call.arguments.size()))
                Note(scene, moved.Object().Path() + ": nobody answers when the clip " + clip.name + " calls " + call.method);
        }
    }

    // What staff carry is known by its template.
    void CheckTemplate(const std::string& name, const ItemTypeData& row) {
        const std::string table = "data/locations/" + location->Name() + ".json";
        const auto* item = row.itemTemplate ? row.itemTemplate->GetComponent<Item>() : nullptr;
        // Without an Item there is no specifier and no upgrade to compare, so the check ends here.
        if (!item) return Note(table, name + " needs an itemTemplate with an Item");
        if (item->specifier.Name != name) Note(table, name + " has the itemTemplate of " + item->specifier.Name);
        // An Item without an upgradeController counts as None. That is a fault only where the row
        // names an upgrade on which it depends.
        const HotelUpgradeType upgrade = item->upgradeController ? item->upgradeController->upgradeType : HotelUpgradeType::None;
        if (row.upgradeDependence != HotelUpgradeType::None && upgrade != row.upgradeDependence)
            Note(table, name + " follows the upgrades of " + EnumName(row.upgradeDependence) + ", but its itemTemplate those of " + EnumName(upgrade));
    }

    void CheckEvent(GameEventName event) {
        if (!dressedFor.contains(event)) Note(scene, "no LiveEventGraphics dresses the hotel for " + EnumName(event));
        // The table bears the name of the event, but the levels count as starting ones:
        // WriteEvents puts their files into the folder of that difficulty, and CheckLevels looks
        // for them there.
        CheckLevels(EnumName(event), LevelDifficulty::Starting, true);
    }

    void CheckLevels(const std::string& table, LevelDifficulty difficulty, bool isInEvent) {
        // Counts through the whole table, across its chapters, because unlocking goes by the
        // level's number in the difficulty and not in its chapter. An event counts from 1 again.
        int number = 0;
        for (const LevelRow& level : ReadLevels(hotel.LocationMainScene + "/" + table)) {
            const Evening evening{level, difficulty, ++number, isInEvent};
            if (level.inspectorWillCome) CheckInspector(evening);
            if (level.row.Has("board") && !hasBoard) Note(evening, "the hotel has no board for wishes");
            if (level.FailedRequestGoal && location->specialRequests.empty()) Note(evening, "the hotel has no specialRequests that could fail");
            // This is the file that WriteLevels has made, so it must have run before. Its folder
            // comes from the difficulty and not from the table, which matters for events.
            const Json file = ReadJson("levels/" + hotel.LocationMainScene + "/" + EnumName(difficulty) + "/" + level.LevelBehavior + ".json");
            for (const Json& name : file.at("sessionSetupReferences").at("Mapping")) CheckWish("requests/" + name.at("UniqGUID").get<std::string>(), evening);
            // The objects of a level are of several kinds. Those with a file among the requests
            // are wishes that the director brings in himself, and they need a station like the
            // others.
            for (const std::string object : file.at("objects"))
                if (Resources::Find("requests/" + object)) CheckWish("requests/" + object, evening);
        }
    }

    void CheckInspector(const Evening& evening) {
        if (!inspection) return Note(evening, "the hotel has no place for the inspector");
        const HotelUpgradeBase* upgrade = UpgradeOf(*inspection->upgradeController);
        if (!upgrade) return;
        CheckOpen(*upgrade, "the inspector", evening);
        const AtLevelData& retires = upgrade->retiresAtLevel;
        // Pairs compare the difficulty first and the number second. If the upgrade retires at
        // level 3 of a difficulty, level 2 still passes, and level 3 is noted like the levels
        // after it.
        if (retires.MayBeUnlocked() && std::pair(evening.difficulty, evening.number) >= std::pair(retires._difficulty, retires._levelInHardness))
            Note(evening, "the inspector comes, but nobody can send him away any more");
    }

    void CheckOpen(const HotelUpgradeBase& upgrade, const std::string& what, const Evening& evening) {
        // The level at which an upgrade opens says nothing in a live event: there it must be one
        // of those that live events have. In the hotel itself, an upgrade that opens at level 4 is
        // noted when level 3 needs it, but not when level 4 does.
        const AtLevelData& opens = upgrade.unlockAtLevel;
        if (evening.isInEvent && !upgrade.IsInLiveEvents())
            Note("data/levels/" + hotel.LocationMainScene + "/upgrades.csv",
                 what + " is there in live events only if the second row of " + EnumName(upgrade.upgradeType) + " has a price in EventGold");
        if (!evening.isInEvent && std::pair(evening.difficulty, evening.number) < std::pair(opens._difficulty, opens._levelInHardness))
            Note(evening, what + " is there only from level " + std::to_string(opens._levelInHardness) + " of " + EnumName(opens._difficulty) + " on");
    }

    void CheckStation(const Component& station, const std::string& what, const Evening& evening) {
        // The upgrade may sit on an object above the station. A station without one, or whose
        // upgrade the hotel doesn't have, counts as open here.
        const auto* binding = station.Object().GetComponentInParents<BaseUpgradeController>();
        if (const HotelUpgradeBase* upgrade = binding ? UpgradeOf(*binding) : nullptr) CheckOpen(*upgrade, what, evening);
        // The levels in partsUnlockMap are numbers without a difficulty and are held against
        // starting levels only. Those of live events are among them, with their own numbers.
        if (evening.difficulty != LevelDifficulty::Starting) return;
        for (const PartlyUpgradeUnlocker* unlocker : unlockers)
            for (const PartUnlock& one : unlocker->partsUnlockMap)
                if (one.part && station.Object().IsUnder(*one.part) && one.level > evening.number)
                    Note(evening, what + " is there only from level " + std::to_string(one.level) + " on");
    }

    // Follows a wish down to those it is made of, until one has neither options nor pools. Paths
    // in these lists already begin with their folder, while CheckLevels has to put "requests/"
    // before its names.
    void CheckWish(const std::string& path, const Evening& evening) {
        const Json wish = ReadJson(path + ".json");
        const std::string name = path.substr(path.find('/') + 1), kind = wish.at("class"), place = wish.value("playableEntityPathpointName", ""),
                          room = wish.value("roomType", "Colorless");
        if (!Type::Find(kind)) Note(evening, name + ": the game has no " + kind + " yet");
        for (const char* icon : {"requestIcon", "coupleMoveInIcon"})
            if (const std::string picture = wish.value(icon, ""); !picture.empty() && !Resources::Find(picture))
                Note(evening, name + ": there is no picture data/" + picture);
        // An empty place means that the wish isn't bound to one, and is no fault. A place that
        // exists must also be open by this evening.
        if (const auto found = places.find(place); found != places.end()) CheckStation(*found->second, place, evening);
        else if (!place.empty()) Note(evening, name + ": the hotel has no place " + place);
        if (room != "Colorless" && !rooms.contains(room)) Note(evening, name + ": no room is " + room);
        const std::string item = wish.contains("itemSpecifier") ? wish["itemSpecifier"].at("Name") : "";
        // Here the guest hands the item over, so a station has to take it and none has to make it.
        if (kind == "ItemDispenseRequestConfig") {
            if (!takers.contains(item)) Note(evening, "no station takes " + item);
        } else if (!item.empty()) {
            CheckItem(item, kind == "ItemRequestVariantConfig", evening);
        }
        if (wish.contains("options"))
            for (const std::string option : wish["options"]) CheckWish(option, evening);
        // Of several pools only the last is followed. A list of pools that is there needs at least
        // one entry.
        if (wish.contains("requestPoolSetups"))
            for (const std::string option : wish["requestPoolSetups"].back().at("requestsPool")) CheckWish(option, evening);
    }

    // The newly-weds' cart has whatever they will wish for.
    void CheckItem(const std::string& item, bool isFromCart, const Evening& evening) {
        if (!location->itemsConfig.contains(item)) Note(evening, "data/locations has no item " + item + " for this hotel");
        const auto maker = makers.find(item);
        // A station that makes the item goes before the cart, which steps in only for wishes of
        // the newly-weds. If neither is there, the price isn't looked at.
        const Component* station = maker != makers.end() ? maker->second : isFromCart ? cart : nullptr;
        if (!station) return Note(evening, "no station makes " + item);
        CheckStation(*station, item, evening);
        CheckPrice(item);
    }

    // What guests pay for an item is said by its upgrade.
    void CheckPrice(const std::string& name) {
        const auto row = location->itemsConfig.find(name);
        const auto* item = row != location->itemsConfig.end() && row->second.itemTemplate ? row->second.itemTemplate->GetComponent<Item>() : nullptr;
        // Says nothing of an item without a row or a template, as CheckItem notes the first and
        // CheckTemplate the second.
        if (item && (!item->upgradeController || !UpgradeOf(*item->upgradeController)))
            Note("data/locations/" + location->Name() + ".json",
                 "guests pay nothing for " + name + ": its itemTemplate needs an ItemUpgradeController with an upgrade of the hotel");
    }

    // As stations find it: those of one type may share the first.
    const HotelUpgradeBase* UpgradeOf(const BaseUpgradeController& binding) const {
        // An upgrade with both the type and the number of the binding goes first, then the first
        // of that type, whatever its number. Null means that the hotel has none of the type, and
        // callers must expect it.
        const HotelUpgradesAsset* upgrades = location->HotelUpgrades();
        if (const HotelUpgradeBase* own = upgrades->GetUpgradeConfigByType(binding.upgradeType, binding.upgradeNumber)) return own;
        for (const Ref<HotelUpgradeBase>& upgrade : upgrades->setOfUpgradesForHotel)
            if (upgrade->upgradeType == binding.upgradeType) return upgrade;
        return nullptr;
    }

    const LocationSettings& hotel;
    const std::string scene;
    std::vector<std::string>& faults;
    // Set by Learn. Once the walk is over it is known to be there, or the constructor has thrown.
    Ref<LocationConfig> location;
    // The pointers here and below look into the built scene and own nothing.
    std::vector<const SceneObject*> stations;
    const RectTransform* boosters = nullptr;
    std::set<std::string> rooms;
    std::map<std::string, const PathPoint*> places;
    std::set<GameEventName> dressedFor;
    std::vector<const PartlyUpgradeUnlocker*> unlockers;
    std::set<std::string> takers;  // items that some station uses up
    std::vector<const BaseUpgradeController*> bindings;
    const InspectorService* inspection = nullptr;
    const GazeboServingCart* cart = nullptr;
    bool hasBoard = false;
    std::map<std::string, const Component*> makers;  // by item
};

// What the map and the window that announces it show of a hotel, also of one that is coming soon. Nobody announces the first.
void CheckMap(HotelName hotel, std::vector<std::string>& faults) {
    std::vector<std::string> texts{"LocationsTab/" + EnumName(hotel)};
    if (hotel != HotelName::WestRoad) texts.push_back("LocationOpenWindow/NewHotel" + EnumName(hotel) + "Desc");
    for (const std::string& text : texts)
        if (!Localization::Has(text)) faults.push_back("data/texts: there is no " + text);
    if (!LocationSpritesConfigManager::GetSpriteFor(hotel))
        faults.push_back("data/configs/LocationSpritesConfigManager.json: there is no picture of " + EnumName(hotel));
}

// What announces a live event. What its hotel and its levels need was looked for there.
void CheckAnnouncement(GameEventName event, const GameEventsConfig& events, std::vector<std::string>& faults) {
    const std::string window = "templates/windows/game_event.json", name = EnumName(event);
    if (std::ranges::find(events.EventsOrderPool, event) == events.EventsOrderPool.end())
        faults.push_back("data/levels/events.json: " + name + " never comes, as the EventsOrderPool doesn't name it");
    const Json looks = ReadJson(window).at("components").at("GameEventWindow").at("looks");
    const auto look = looks.find(name);
    // Without a look there are neither texts nor a poster to check, and going on would read past
    // the end.
    if (look == looks.end()) return faults.push_back("data/" + window + ": the looks say nothing of " + name);
    for (const char* text : {"title", "description"})
        if (const std::string term = look->value(text, ""); !Localization::Has(term))
            faults.push_back("data/texts: there is no " + (term.empty() ? std::string(text) + " of " + name : term));
    if (const std::string poster = look->value("poster", ""); !Resources::Find(poster))
        faults.push_back("data/" + window + ": there is no poster data/" + poster + " for " + name);
}

}  // namespace

std::vector<std::string> CheckHotels() {
    std::vector<std::string> faults;
    const GameEventsConfig events = ReadEvents();
    for (const GameEventsConfig::EventConfig& event : events.EventsConfig) CheckAnnouncement(event.EventName, events, faults);
    for (const LocationSettings& hotel : ReadHotels().Locations) {
        CheckMap(hotel.Name, faults);
        // A hotel without difficulties is just announced, so the map is all it needs.
        if (hotel.Difficulties.empty()) continue;
        if (!Scenes::Exists(hotel.LocationMainScene)) {
            if (!hotel.IsComingSoon) faults.push_back("data/levels/hotels.json: " + EnumName(hotel.Name) + " has levels, but no scene: it is IsComingSoon");
            continue;
        }
        // What was found before the exception stays in the list, and its message joins it.
        try {
            HotelCheck(hotel, events, faults);
        } catch (const DataError& error) {
            faults.push_back(error.what());
        }
    }
    return faults;
}
