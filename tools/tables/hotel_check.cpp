#include "tables/hotel_check.h"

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
#include "framework/config/service_configs.h"
#include "session/game_session_controller.h"
#include "gameplay/characters/location_config.h"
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
#include "gameplay/upgrades/upgrade_controllers.h"
#include "tables/level_row.h"
#include "tables/writers.h"

namespace {

Json ReadJson(const std::string& path) { return ParseJson(ReadData(path), "data/" + path); }

template <class Visit>
void VisitComponents(SceneObject& object, const Visit& visit) {
    for (Component* component : object.Components()) visit(*component);
    for (SceneObject* child : object.Children()) VisitComponents(*child, visit);
}

template <class T>
T* FindAbove(const SceneObject* object) {
    for (; object; object = object->Parent())
        if (T* found = object->GetComponent<T>()) return found;
    return nullptr;
}

std::string ItemOf(const Component& station) {
    if (const auto* storage = dynamic_cast<const ItemStorage*>(&station)) return storage->itemSpecifier.Name;
    if (const auto* generator = dynamic_cast<const ItemGenerator*>(&station)) return generator->result.Name;
    if (const auto* generator = dynamic_cast<const ExpirableItemGenerator*>(&station)) return generator->resultItem.Name;
    return {};
}

// One hotel whose scene exists.
class HotelCheck {
public:
    HotelCheck(const LocationSettings& hotel, std::vector<std::string>& faults)
        : hotel(hotel), scene("data/scenes/" + hotel.LocationMainScene + ".json"), faults(faults) {
        for (SceneObject* root : Templates::BuildScene("scenes/" + hotel.LocationMainScene)) VisitComponents(*root, [&](Component& component) { Learn(component); });
        if (!location) throw DataError(scene + ": no GameSessionController has a locationConfig");
        for (const BaseUpgradeController* binding : bindings)
            if (!UpgradeOf(*binding)) Note(scene, binding->Object().Path() + ": the hotel has no upgrade " + EnumName(binding->upgradeType));
        for (const auto& [name, item] : location->itemsConfig) CheckTemplate(name, item);
        for (const Ref<HotelUpgradeBase>& upgrade : location->HotelUpgrades()->setOfUpgradesForHotel)
            for (const std::string& text : {upgrade->upgradeName, upgrade->upgradeDescription})
                if (!Localization::Has("UpgradesWindowTab/" + text)) Note("data/texts", "there is no UpgradesWindowTab/" + text);
        for (const DifficultyChapters& difficulty : hotel.Difficulties) CheckLevels(difficulty.Difficulty);
    }

private:
    void Note(const std::string& place, const std::string& fault) { faults.push_back(place + ": " + fault); }

    void Learn(Component& component) {
        if (const auto* session = dynamic_cast<GameSessionController*>(&component)) location = session->locationConfig;
        if (const auto* room = dynamic_cast<GuestRoom*>(&component)) rooms.insert(EnumName(room->type));
        if (const auto* point = dynamic_cast<PathPoint*>(&component)) places.insert(point->pointName);
        if (const auto* binding = dynamic_cast<BaseUpgradeController*>(&component)) bindings.push_back(binding);
        if (const auto* station = dynamic_cast<InspectorService*>(&component)) inspection = station;
        if (const auto* station = dynamic_cast<GazeboServingCart*>(&component)) cart = station;
        if (dynamic_cast<RequestsQueue*>(&component)) hasBoard = true;
        if (const auto* station = dynamic_cast<const ItemUser*>(&component)) takers.insert(station->itemSpecifier.Name);
        if (const std::string item = ItemOf(component); !item.empty()) makers.emplace(item, &component);
        if (dynamic_cast<PlayableEntity*>(&component)) CheckPlace(component.Object());
        const auto* animator = dynamic_cast<Animator*>(&component);
        if (animator && animator->controller)
            for (const Clip& clip : animator->controller->clips) CheckCalls(clip, *animator);
        const auto* player = dynamic_cast<ClipPlayer*>(&component);
        if (const Clip* clip = player && player->clips ? player->clips->FindClip(player->clip) : nullptr) CheckCalls(*clip, *player);
    }

    void CheckPlace(const SceneObject& station) {
        constexpr Vec2 Reach{9.3f, 5.1f};  // from the middle of the picture almost to its corner
        const auto* area = station.GetComponent<BoxCollider2D>();
        if (!area) return;
        const Vec2 middle = station.Position() + area->offset;
        if (std::abs(middle.x) > Reach.x || std::abs(middle.y) > Reach.y) Note(scene, station.Path() + ": lies where nobody taps it");
    }

    // What scenes and templates call was looked for when they were built.
    void CheckCalls(const Clip& clip, const Component& moved) {
        for (const Clip::Call& call : clip.calls) {
            SceneObject* target = call.object.empty() ? &moved.Object() : moved.Object().Find(call.object);
            if (!target || !Callee::Find(*target, call.method).Takes(call.arguments.size()))
                Note(scene, moved.Object().Path() + ": nobody answers when the clip " + clip.name + " calls " + call.method);
        }
    }

    // What staff carry is known by its template.
    void CheckTemplate(const std::string& name, const ItemTypeData& row) {
        const std::string table = "data/locations/" + location->Name() + ".json";
        const auto* item = row.itemTemplate ? row.itemTemplate->GetComponent<Item>() : nullptr;
        if (!item) return Note(table, name + " needs an itemTemplate with an Item");
        if (item->specifier.Name != name) Note(table, name + " has the itemTemplate of " + item->specifier.Name);
        const HotelUpgradeType upgrade = item->upgradeController ? item->upgradeController->upgradeType : HotelUpgradeType::None;
        if (row.upgradeDependence != HotelUpgradeType::None && upgrade != row.upgradeDependence)
            Note(table, name + " follows the upgrades of " + EnumName(row.upgradeDependence) + ", but its itemTemplate those of " + EnumName(upgrade));
    }

    void CheckLevels(LevelDifficulty difficulty) {
        int number = 0;
        const std::string table = hotel.LocationMainScene + "/" + EnumName(difficulty);
        for (const LevelRow& level : ReadLevels(table)) {
            const auto note = [&](const std::string& fault) { Note(level.row.place, level.LevelBehavior + ": " + fault); };
            number++;
            if (level.inspectorWillCome) CheckInspector(difficulty, number, note);
            if (level.row.Has("board") && !hasBoard) note("the hotel has no board for wishes");
            if (level.FailedRequestGoal && location->specialRequests.empty()) note("the hotel has no specialRequests that could fail");
            const Json file = ReadJson("levels/" + table + "/" + level.LevelBehavior + ".json");
            for (const Json& name : file.at("sessionSetupReferences").at("Mapping"))
                CheckWish("requests/" + name.at("UniqGUID").get<std::string>(), difficulty, number, note);
            for (const std::string object : file.at("objects"))
                if (object.starts_with("requests/")) CheckWish(object, difficulty, number, note);
        }
    }

    template <class Note>
    void CheckInspector(LevelDifficulty difficulty, int level, const Note& note) {
        if (!inspection) return note("the hotel has no place for the inspector");
        const HotelUpgradeBase* upgrade = UpgradeOf(*inspection->upgradeController);
        if (!upgrade) return;
        CheckOpen(*upgrade, difficulty, level, "the inspector comes", note);
        const AtLevelData& retires = upgrade->retiresAtLevel;
        if (retires.MayBeUnlocked() && std::pair(difficulty, level) >= std::pair(retires._difficulty, retires._levelInHardness))
            note("the inspector comes, but nobody can send him away any more");
    }

    template <class Note>
    void CheckOpen(const HotelUpgradeBase& upgrade, LevelDifficulty difficulty, int level, const std::string& what, const Note& note) {
        const AtLevelData& opens = upgrade.unlockAtLevel;
        if (std::pair(difficulty, level) < std::pair(opens._difficulty, opens._levelInHardness))
            note(what + " only from level " + std::to_string(opens._levelInHardness) + " of " + EnumName(opens._difficulty) + " on");
    }

    template <class Note>
    void CheckWish(const std::string& path, LevelDifficulty difficulty, int level, const Note& note) {
        const Json wish = ReadJson(path + ".json");
        const std::string name = path.substr(path.find('/') + 1), kind = wish.at("class"), place = wish.value("playableEntityPathpointName", ""),
                          room = wish.value("roomType", "Colorless");
        if (!Type::Find(kind)) note(name + ": the game has no " + kind + " yet");
        for (const char* icon : {"requestIcon", "coupleMoveInIcon"})
            if (const std::string picture = wish.value(icon, ""); !picture.empty() && !Resources::Find(picture))
                note(name + ": there is no picture data/" + picture);
        if (!place.empty() && !places.contains(place)) note(name + ": the hotel has no place " + place);
        if (room != "Colorless" && !rooms.contains(room)) note(name + ": no room is " + room);
        const std::string item = wish.contains("itemSpecifier") ? wish["itemSpecifier"].at("Name") : "";
        if (kind == "ItemDispenseRequestConfig") {
            if (!takers.contains(item)) note("no station takes " + item);
        } else if (!item.empty()) {
            CheckItem(item, kind == "ItemRequestVariantConfig", difficulty, level, note);
        }
        if (wish.contains("options"))
            for (const std::string option : wish["options"]) CheckWish(option, difficulty, level, note);
        if (wish.contains("requestPoolSetups"))
            for (const std::string option : wish["requestPoolSetups"].back().at("requestsPool")) CheckWish(option, difficulty, level, note);
    }

    // The newly-weds' cart has whatever they will wish for.
    template <class Note>
    void CheckItem(const std::string& item, bool isFromCart, LevelDifficulty difficulty, int level, const Note& note) {
        if (!location->itemsConfig.contains(item)) note("data/locations has no item " + item + " for this hotel");
        const auto maker = makers.find(item);
        const Component* station = maker != makers.end() ? maker->second : isFromCart ? cart : nullptr;
        if (!station) return note("no station makes " + item);
        const auto* binding = FindAbove<BaseUpgradeController>(&station->Object());
        const HotelUpgradeBase* upgrade = binding ? UpgradeOf(*binding) : nullptr;
        if (upgrade) CheckOpen(*upgrade, difficulty, level, item + " is made", note);
    }

    // As stations find it: those of one type may share the first.
    const HotelUpgradeBase* UpgradeOf(const BaseUpgradeController& binding) const {
        const HotelUpgradesAsset* upgrades = location->HotelUpgrades();
        if (const HotelUpgradeBase* own = upgrades->GetUpgradeConfigByType(binding.upgradeType, binding.upgradeNumber)) return own;
        for (const Ref<HotelUpgradeBase>& upgrade : upgrades->setOfUpgradesForHotel)
            if (upgrade->upgradeType == binding.upgradeType) return upgrade;
        return nullptr;
    }

    const LocationSettings& hotel;
    const std::string scene;
    std::vector<std::string>& faults;
    Ref<LocationConfig> location;
    std::set<std::string> rooms, places;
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

}  // namespace

std::vector<std::string> CheckHotels() {
    std::vector<std::string> faults;
    for (const LocationSettings& hotel : ReadHotels().Locations) {
        CheckMap(hotel.Name, faults);
        if (hotel.Difficulties.empty()) continue;
        if (!Scenes::Exists(hotel.LocationMainScene)) {
            if (!hotel.IsComingSoon) faults.push_back("data/levels/hotels.json: " + EnumName(hotel.Name) + " has levels, but no scene: it is IsComingSoon");
            continue;
        }
        try {
            HotelCheck(hotel, faults);
        } catch (const DataError& error) {
            faults.push_back(error.what());
        }
    }
    return faults;
}
