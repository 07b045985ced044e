#pragma once

#include <memory>

#include "engine/core/callbacks.h"
#include "framework/core/mono_start_controller.h"

class GameEntitiesLinks;
class GameSessionSetup;
class GuestRoom;
class LocationConfig;
struct RegularGuestsConfig;

// What the people and things of a hotel know of its scene. The session controller, which starts the scene, is one.
class HotelScene : public MonoStartControllerOf<HotelScene> {
public:
    HotelScene();
    ~HotelScene() override;

    Ref<LocationConfig> locationConfig;
    Ref<GameSessionSetup> _currentDirector;
    Ref<SceneObject> _spawnObject;  // where guests appear

    Ref<GameSessionSetup> CurrentDirector() const { return _currentDirector; }
    virtual GameSessionSetup* GameDirector() const { return nullptr; }  // made from a template, for developers
    static GameSessionSetup* LevelDirector();                           // who answers for the level: see GamePrefs::Offline
    Ref<SceneObject> SpawnPoint() const { return _spawnObject; }
    GameEntitiesLinks& EntitiesLinks() { return *_entitiesLinks; }
    virtual const RegularGuestsConfig* RegularGuests() const { return nullptr; }  // of the current level; none before it is loaded

    Callbacks<GuestRoom&> OnRoomCurrentGuestChanged;

protected:
    void Wake() override;

private:
    void OnHotelLeft();

    std::unique_ptr<GameEntitiesLinks> _entitiesLinks;

    DESCRIBE(HotelScene, (MonoStartController), (locationConfig, _currentDirector, _spawnObject))
};
