#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "engine/core/geometry.h"
#include "framework/core/singleton.h"
#include "gameplay/director/request_dealing.h"
#include "gameplay/director/session_settings.h"

class BehaviorTree;
class BuffController;
class GuestConfigBasic;
class InstantCleaningController;
class NewGuest;
struct ActiveRequestCountChangedEvent;
struct GameStartEvent;

// The level's director: deals the requests, makes all guests before the level begins, and hands them to its tree one
// by one, with pauses that follow how busy the hotel is.
class GameSessionSetup : public Singleton<GameSessionSetup> {
public:
    GameSessionSetup();
    ~GameSessionSetup() override;

    // Makes this the director in charge. The first form is for objects that carry their own settings.
    void SetAsNewSingletone(bool afterTutor);
    void SetAsNewSingletone(const SessionSettings& dataSettings);
    void ClearSpawnedGuests();

    // A second chance brings more guests; a level given up has its own number again.
    void AddMoreGuests(int guestsCount, int requestsCount, bool clearOld);
    void ResetToDefaultGuests();

    SceneObject* GetNextGuestFromPool();  // none: no more guests
    int NotArrivedGuests() const { return static_cast<int>(guestsPool.size()); }
    int RegularGuestsCount() const { return regularGuestsOnLevel; }
    int GetRequestsCount() const;  // of the guests still to come
    int GetInspectorNumberToSpawn() const;
    const std::vector<Ref<SceneObject>>& GetAllGuests() const { return spawnedGuests; }

    BehaviorTree* Behavior() const;
    SessionSettings& GetDataContainer() { return settings; }
    Vec2 veruvoStart() const { return {settings.veruvoStart.X, settings.veruvoStart.Y}; }

protected:
    void Wake() override;
    void Destroyed() override;

private:
    // A guest that is still to come, and which of the dealt lists it got.
    struct PreparedGuest {
        Ref<SceneObject> object;
        int dealIndex;
    };

    void TakeCharge();
    void TellTests();
    void PostInit(bool clearOld);
    void DealRequests();
    void CreateGuests(NewGuest& spawner);
    void CreateVip(NewGuest& spawner);
    bool IsVipExpected() const;

    void TrySetSpecialRequests();
    void SetSheikhBooster();
    void ReorganizeGuestRequestAmount();
    void SetupRegularGuests();
    BehaviorTree* FindRegularGuest(const std::string& id) const;
    void CaptureStartingGuests();

    void OnGameStart(const GameStartEvent& event);
    void OnCooldownChanged(const ActiveRequestCountChangedEvent& event);

    SessionSettings settings;
    GuestsRequestOnLevelData prerequestsPool, requestsPool, postrequestsPool;
    std::deque<PreparedGuest> guestsPool;           // in the order of arrival
    std::vector<Ref<SceneObject>> vipGuestsPool;
    std::vector<Ref<SceneObject>> spawnedGuests;   // all that this director made, in the order of arrival
    std::vector<int> vipGuestsIndex;               // the numbers of those who are VIPs
    int regularGuestsOnLevel = 0, regularGuestsInCounter = 0;
    int startingGuestsCount = -1, startingCoupleGuestsCount = -1;  // the level's own; -1 until a second chance changes them
    int couplesAppliedCount = 0;
    int purchasedRequests = 0;
    int spawnedGuestCounter = 0;
    int currentCooldonIndex = 0;
    bool specialsApplied = false;
    // Only the main level's director has them, not that of a tutorial.
    std::unique_ptr<InstantCleaningController> instantCleaning;
    std::unique_ptr<BuffController> buffs;

    DESCRIBE(GameSessionSetup, (Component), (settings))
};
