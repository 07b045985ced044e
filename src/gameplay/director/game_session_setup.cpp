/*
 * Prepares a level's guests and hands them out one by one. Taking charge deals the requests,
 * spawns all guests inactive, gives them their requests and shuffles them into a queue; the VIP is
 * kept in a pool of its own. Special wishes and the VIP's requests come afterwards, because they
 * need guests that already exist. At the start of play the regular customers get their wishes and
 * are announced by an event. From then on the number of open requests sets the pause between
 * guests.
 */
#include "gameplay/director/game_session_setup.h"

#include <algorithm>
#include <set>

#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/trees/behavior_tree.h"
#include "events/events_controller.h"
#include "events/records/gameplay_events.h"
#include "events/records/level_events.h"
#include "framework/levels/goals_config.h"
#include "gameplay/buff_controller.h"
#include "gameplay/characters/guest.h"
#include "gameplay/characters/guest_config.h"
#include "gameplay/characters/location_config.h"
#include "gameplay/director/new_guest.h"
#include "gameplay/hotel/guest_room.h"
#include "gameplay/hotel/hotel_scene.h"
#include "gameplay/instant_cleaning_controller.h"
#include "gameplay/movement/path_point.h"
#include "gameplay/requests/picking_requests.h"
#include "profile/boosters_node.h"
#include "splittests/behaviors_manager.h"

REGISTER(GameSessionSetup);

GameSessionSetup::GameSessionSetup() = default;
GameSessionSetup::~GameSessionSetup() = default;

void GameSessionSetup::Wake() {
    Singleton::Wake();
    EventsController::Subscribe<&GameSessionSetup::OnGameStart>(this);
    EventsController::Subscribe<&GameSessionSetup::OnCooldownChanged>(this);
    // Other directors, such as a tutorial's, stop here, so the skin buffs and the cleaning
    // controller are set up by the main one alone.
    if (Name() != "MainTree") return;

    std::vector<Ref<GuestRoom>> rooms;
    for (GuestRoom* room : Scenes::FindAllInScene<GuestRoom>()) rooms.push_back(room);
    instantCleaning = std::make_unique<InstantCleaningController>(rooms);
    instantCleaning->Subscribe();
    buffs = std::make_unique<BuffController>();
    buffs->AddEquipedSkinsBuffs();
    buffs->Subscribe();
}

void GameSessionSetup::Destroyed() {
    // Undoes what Wake did. Both pointers stay null in a director that isn't the main one.
    if (instantCleaning) instantCleaning->Unsubscribe();
    if (!buffs) return;
    buffs->RemoveEquipedSkinsBuffs();
    buffs->Unsubscribe();
}

BehaviorTree* GameSessionSetup::Behavior() const {
    return GetComponent<BehaviorTree>();
}

// Taking charge of a level

void GameSessionSetup::SetAsNewSingletone(bool afterTutor) {
    // Puts back the counts from before any purchase of more guests, so that TakeCharge deals for
    // the level's own number. On the first call it merely records them.
    CaptureStartingGuests();
    settings.guestsInSession = startingGuestsCount;
    settings.coupleGuestsInSession = startingCoupleGuestsCount;
    TakeCharge();
    if (!afterTutor) return;
    TrySetSpecialRequests();
    SetSheikhBooster();
    TellTests();
}

void GameSessionSetup::SetAsNewSingletone(const SessionSettings& dataSettings) {
    settings = dataSettings;
    // What a second chance changed belongs to the level before.
    startingGuestsCount = startingCoupleGuestsCount = -1;
    purchasedRequests = 0;
    // Tests are told before TakeCharge, so that they can change the tree's variables before guests
    // are made from its tasks.
    TellTests();
    TakeCharge();
    // The guests are new and have no special wishes yet, so the guard is lifted before the next
    // call.
    specialsApplied = false;
    TrySetSpecialRequests();
    SetSheikhBooster();
}

void GameSessionSetup::TellTests() {
    BehaviorTree* tree = Behavior();
    if (!tree) return;
    for (IGameBehavior* test : BehaviorsManager::RunningTests()) test->OnLevelSetUp(tree->Variables());
}

void GameSessionSetup::TakeCharge() {
    Register();
    TreeVariables::Global().Set("LevelDirector", &Object());
    PostInit(true);
}

void GameSessionSetup::CaptureStartingGuests() {
    // -1 means that nothing is recorded. The first record stays, so a second purchase can't
    // overwrite the level's own counts with those of the first.
    if (startingGuestsCount != -1) return;
    startingGuestsCount = settings.guestsInSession;
    startingCoupleGuestsCount = settings.coupleGuestsInSession;
}

void GameSessionSetup::AddMoreGuests(int guestsCount, int requestsCount, bool clearOld) {
    if (guestsCount == 0) return;
    CaptureStartingGuests();
    // The number replaces the old one, since PostInit makes that many new guests. With 3 and
    // clearOld false, three guests join those still in the queue.
    settings.guestsInSession = guestsCount;
    purchasedRequests = requestsCount;
    PostInit(clearOld);
}

void GameSessionSetup::ResetToDefaultGuests() {
    // Covers both -1, nothing recorded, and a level without guests. No guests are made here; the
    // restored counts take effect at the next PostInit.
    if (startingGuestsCount <= 0) return;
    settings.guestsInSession = startingGuestsCount;
    settings.coupleGuestsInSession = startingCoupleGuestsCount;
    purchasedRequests = 0;
    couplesAppliedCount = 0;
    specialsApplied = false;
}

void GameSessionSetup::ClearSpawnedGuests() {
    // The list is emptied before the first guest is destroyed, so nothing that runs meanwhile
    // finds half-destroyed guests in it.
    for (const Ref<SceneObject>& guest : std::exchange(spawnedGuests, {}))
        if (guest) guest->Destroy();
    couplesAppliedCount = 0;
}

// Guests are made before the level begins, so that they can enter without a pause

void GameSessionSetup::PostInit(bool clearOld) {
    if (clearOld) {
        ClearSpawnedGuests();
        guestsPool.clear();
    }
    // Must come before CreateGuests, which takes one share from each of the three pools per guest.
    DealRequests();
    NewGuest* spawner = nullptr;
    for (NewGuest* task : Behavior() ? Behavior()->FindTasks<NewGuest>() : std::vector<NewGuest*>()) {
        if (!task->enabled) continue;
        // A task without directedGuest prepares its own guest. Of the others, the first enabled
        // one spawns for the whole level.
        if (!task->directedGuest) task->Prepare();
        else if (!spawner) spawner = task;
    }
    if (spawner) {
        CreateGuests(*spawner);
        CreateVip(*spawner);
    }
}

void GameSessionSetup::DealRequests() {
    const int guests = settings.guestsInSession;
    prerequestsPool = RandomizeFixedRequests(guests, settings.PrerequestsForSessionSettings);
    // Purchased requests enter the deal only with the old way of drawing.
    requestsPool = settings.useOldRandom ? RandomizeOldFixedRequests(guests, settings.RequestsForSessionSettings, purchasedRequests)
                                         : RandomizeFixedRequests(guests, settings.RequestsForSessionSettings);
    postrequestsPool = RandomizeFixedRequests(guests, settings.PostrequestsForSessionSettings);
}

void GameSessionSetup::CreateGuests(NewGuest& spawner) {
    std::vector<PreparedGuest> singles, couples;
    for (int i = 0; i < settings.guestsInSession; i++) {
        // Couples are made first, until their number is reached: with 5 guests and 2 couples, the
        // first two come from CouplesConfig. The count goes by the guest that was really spawned,
        // and it carries over when more guests are added without clearing.
        const bool wantsCouple = couplesAppliedCount < settings.coupleGuestsInSession;
        Guest* guest = spawner.Spawn(NewGuest::DetermineBase(wantsCouple ? spawner.CouplesConfig : spawner.GuestConfig));
        if (!guest) return;
        if (guest->isCouple) couplesAppliedCount++;
        guest->FillRequests(prerequestsPool.GetRequestsForNextGuest(), requestsPool.GetRequestsForNextGuest(), postrequestsPool.GetRequestsForNextGuest());
        // Stays inactive until its turn. The index stored with it below names its share of the
        // deal, which its place in the queue won't tell after the shuffle.
        guest->Object().SetActive(false);
        (guest->isCouple ? couples : singles).push_back({&guest->Object(), i});
    }
    // The couples are merged into singles, which is the whole queue from here on.
    if (!ShuffleGuestsWithCouples(singles, couples, settings.couplesMinRangeSpawn, settings.couplesMaxRangeSpawn)) {
        Log::Info(this, "No solution for this");
        Log::Info(this, "Алгоритм не нашел решения с дистанциями для текущих вводных данных, пары будут добавлен ПОЛНЫМ РАНДОМОМ!");
    }
    Log::Info(this, "***** Guests order ****");
    for (std::size_t i = 0; i < singles.size(); i++) {
        Log::Info(this, std::to_string(i + 1) + " = " + singles[i].object->Name());
        // This list keeps every queued guest until it is destroyed, while guestsPool shrinks as
        // guests enter.
        spawnedGuests.push_back(singles[i].object);
        guestsPool.push_back(singles[i]);
    }
}

void GameSessionSetup::CreateVip(NewGuest& spawner) {
    vipGuestsPool.clear();
    const LocationConfig* location = LocationConfig::Instance();
    if (!location || !location->vipGuestConfig) return;
    Guest* vip = spawner.Spawn(NewGuest::DetermineBase(location->vipGuestConfig));
    if (!vip) return;
    // Listed here too, so that ClearSpawnedGuests destroys the VIP with the others. It isn't in
    // guestsPool and takes no share of the deal.
    spawnedGuests.push_back(&vip->Object());
    vip->Object().SetActive(false);
    vipGuestsPool.push_back(&vip->Object());
}

// Some guests have a special wish besides the dealt ones
void GameSessionSetup::TrySetSpecialRequests() {
    // Called both at set-up and at the start of play, so specialsApplied keeps the wishes from
    // being given twice.
    if (settings.isTutorSetup || specialsApplied || !settings.specialRequestsActive) return;
    for (const SpecialRequestAmount& special : settings.specialRequestsInfo.SpecialRequests) {
        std::vector<Ref<SceneObject>> guests = spawnedGuests;
        Random::Shuffle(guests);
        // Limits the amount to the guests there are: with 5 guests, 8 becomes 5 and -1 becomes 0.
        guests.resize(std::min<std::size_t>(guests.size(), std::max(special.requestsAmount, 0)));
        for (const Ref<SceneObject>& guest : guests) {
            BehaviorTree* logic = guest ? guest->GetComponent<Guest>()->LogicBehavior() : nullptr;
            // A drawn guest whose tree lacks the variable is passed over without a replacement, so
            // fewer guests than asked may get the wish.
            if (logic && logic->Variables().Has(EnumName(special.requestType))) logic->Variables().Set(EnumName(special.requestType), 1);
        }
        // Stays false while there are no guests, so that the call at the start of play can try
        // again.
        specialsApplied = !spawnedGuests.empty();
    }
}

bool GameSessionSetup::IsVipExpected() const {
    return !settings.isTutorSetup && (settings.vipInfo.comesByHimself || BoostersNode::IsBoosterActive(BoosterType::Sheikh));
}

// The VIP takes the place and the wishes of a guest who has enough of them
void GameSessionSetup::SetSheikhBooster() {
    if (!IsVipExpected()) return;
    Log::Info(this, "*** VIP GUEST WILL BE " + std::to_string(settings.vipInfo.spawnNumber) + "***");
    // Places count from 1, as spawnedGuestCounter does: 3 means the third guest asked for.
    vipGuestsIndex.push_back(settings.vipInfo.spawnNumber);
    ReorganizeGuestRequestAmount();
}

void GameSessionSetup::ReorganizeGuestRequestAmount() {
    const std::vector<GuestRequests>& deal = requestsPool.Requests();
    const auto hasEnough = [this](const GuestRequests& requests) { return static_cast<int>(requests.size()) >= settings.vipInfo.minRequests; };
    // Takes the first share that is large enough, not the largest: for shares of 1, 2 and 4
    // requests and a minimum of 2, the index is 1. An index equal to the size means that none was
    // found.
    const int index = static_cast<int>(std::find_if(deal.begin(), deal.end(), hasEnough) - deal.begin());
    Guest* vip = vipGuestsPool.empty() || !vipGuestsPool.front() ? nullptr : vipGuestsPool.front()->GetComponent<Guest>();
    if (index == static_cast<int>(deal.size())) {
        Log::Info(this, "Нет никого с подходящими для шейха заказами");
        if (vip) vip->LogicBehavior()->Variables().Set("RequestCount", 0);
        return;
    }
    Log::Info(this, "Есть подходящий заказ с " + std::to_string(deal[index].size()) + ", номер гостя " + std::to_string(index));
    // The queue was shuffled, so the guest is found by the index of its share and not by its
    // position.
    const auto giver = std::find_if(guestsPool.begin(), guestsPool.end(), [index](const PreparedGuest& guest) { return guest.dealIndex == index; });
    // If this runs again at the start of play, the giver has no lists left and the VIP keeps what
    // it already got.
    if (!vip) Log::Error(this, " *** Бустер шейха включен, но в спауне не задан список вип гостей!!! ***");
    else if (giver != guestsPool.end()) giver->object->GetComponent<Guest>()->GiveRequestsToAnotherPerson(*vip);
}

// Play begins

void GameSessionSetup::OnGameStart(const GameStartEvent&) {
    TrySetSpecialRequests();
    spawnedGuestCounter = regularGuestsOnLevel = regularGuestsInCounter = 0;
    // Emptied before SetSheikhBooster below adds the place again, so that it isn't listed twice.
    vipGuestsIndex.clear();
    if (instantCleaning) instantCleaning->Reset();
    if (!settings.GuestsRequestCooldowns.empty()) TreeVariables::Global().Set("OrderGuestCooldown", settings.GuestsRequestCooldowns.front().Draw());

    const HotelScene* hotel = HotelScene::Instance();
    if (const RegularGuestsConfig* customers = hotel ? hotel->RegularGuests() : nullptr) {
        // A tutorial's director has the main level's customers as well.
        std::vector<RegularGuestInfo>& own = settings.regularGuestsConfig.GuestInfos;
        // Adds just the customers whose id isn't there yet, so the director's own entry wins and a
        // repeated start adds nothing.
        for (const RegularGuestInfo& info : customers->GuestInfos)
            if (std::none_of(own.begin(), own.end(), [&](const RegularGuestInfo& one) { return one.GuestId == info.GuestId; })) own.push_back(info);
        SetSheikhBooster();
    }
    TellTests();
    SetupRegularGuests();

    const auto& goal = GoalsConfigManager::GuestsServedGoal;
    // The goal is raised but not lowered: 2 with 3 customers in the level becomes 3, while 4
    // stays. The counter changes only together with it.
    if (!goal || goal->RegularGuests() >= regularGuestsOnLevel) return;
    goal->SetRegularGuests(regularGuestsOnLevel);
    goal->SetRegularGuestsCounter(regularGuestsInCounter);
}

void GameSessionSetup::SetupRegularGuests() {
    std::vector<Ref<RequestConfig>> allRequests;
    std::set<std::string> counted;
    std::vector<BehaviorTree*> trees;
    for (const RegularGuestInfo& info : settings.regularGuestsConfig.GuestInfos) {
        BehaviorTree* tree = FindRegularGuest(info.GuestId);
        if (!tree || !tree->Variables().Has("RequestsPool")) continue;
        for (const Ref<RequestConfig>& kind : info.RequestsPool) {
            // A kind that depends on upgrades is resolved to a concrete one now, so the shared
            // list holds what will really be asked.
            const auto* dependent = dynamic_cast<const RandomRequestsUpgradeDependent*>(kind.Get());
            allRequests.push_back(dependent ? dependent->GetRandomRequestsConfig() : kind.Get());
        }
        // The count is the customer's own, while the list is common: customers with 2 and 3 wishes
        // get counts of 2 and 3 and share a list of 5.
        tree->Variables().Set("RequestCount", static_cast<int>(info.RequestsPool.size()));
        tree->Variables().Set("MinCd", info.minRequestCd);
        tree->Variables().Set("MaxCd", info.maxRequestCd);
        // The set lets an id that is listed twice count once.
        if (counted.insert(info.GuestId).second && info.ShowInGoalCounter) regularGuestsInCounter++;
        trees.push_back(tree);
    }
    // They share one list, and each takes its next wish from it.
    for (BehaviorTree* tree : trees) {
        // The first tree must receive the list before the others can share its variable.
        if (tree == trees.front()) tree->Variables().Set("RequestsPool", allRequests);
        else tree->Variables().Share("RequestsPool", *trees.front()->Variables().Find("RequestsPool"));
    }
    regularGuestsOnLevel = static_cast<int>(counted.size());
    // Fired last, because listeners read the counts set above, and fired even without customers,
    // so that those without wishes hide themselves.
    EventsController::Fire(RegularGuestsSatEvent{allRequests});
}

// The "Logic" tree of the customer who stands under that path point, or none.
BehaviorTree* GameSessionSetup::FindRegularGuest(const std::string& id) const {
    const SceneObject* place = PathPoint::FindObject(id);
    if (!place) Log::Error(this, "No regular customer with id " + id + " was found");
    const Guest* guest = place ? place->GetComponentInChildren<Guest>(true) : nullptr;
    return guest ? guest->LogicBehavior() : nullptr;
}

// The more requests are open, the later row sets the pause before the next guest. Beyond the last row nothing is counted:
// after a rush, the first request that ends already brings the row before it.
void GameSessionSetup::OnCooldownChanged(const ActiveRequestCountChangedEvent& event) {
    if (settings.GuestsRequestCooldowns.empty()) return;
    const int last = static_cast<int>(settings.GuestsRequestCooldowns.size()) - 1;
    // With three rows and the index at 2, a change of +2 leaves it at 2, and the next -1 gives 1.
    // Every change also draws a new pause from its row.
    currentCooldonIndex = std::clamp(currentCooldonIndex + event.activeRequestsChangedValue, 0, last);
    TreeVariables::Global().Set("OrderGuestCooldown", settings.GuestsRequestCooldowns[currentCooldonIndex].Draw());
}

SceneObject* GameSessionSetup::GetNextGuestFromPool() {
    // Counts every call, including those that return no guest.
    spawnedGuestCounter++;
    const bool isVip = IsVipExpected() && std::find(vipGuestsIndex.begin(), vipGuestsIndex.end(), spawnedGuestCounter) != vipGuestsIndex.end();
    // Returns before the queue is touched, so the guest in front keeps its turn for the next call.
    if (isVip && vipGuestsPool.empty()) {
        Log::Warning(this, "No Vips left");
        return nullptr;
    }
    if (guestsPool.empty()) return nullptr;
    SceneObject* next = guestsPool.front().object;
    // Removed even when the VIP comes, since the VIP uses up that guest's turn. For the same
    // reason no VIP comes once the queue is empty.
    guestsPool.pop_front();
    if (!isVip) return next;
    next = vipGuestsPool.front();
    vipGuestsPool.erase(vipGuestsPool.begin());
    return next;
}

int GameSessionSetup::GetRequestsCount() const {
    int count = 0;
    // Counts guests still in the queue. Those who have entered, and the VIP in its own pool, are
    // left out.
    for (const PreparedGuest& prepared : guestsPool) {
        const Guest* guest = prepared.object ? prepared.object->GetComponent<Guest>() : nullptr;
        if (guest) count += guest->prerequestsCount() + guest->requestsCount() + guest->postrequestsCount() + guest->BubbleGumCount() + guest->HaveTaxiRequest();
    }
    return count;
}

int GameSessionSetup::GetInspectorNumberToSpawn() const {
    const InspectorInfo& inspector = settings.inspectorInfo;
    // Each call draws anew, so a caller that needs a steady number must keep it. -1 means that no
    // inspector comes.
    return inspector.inspectorWillCome ? Random::Range(inspector.minSpawnRange, inspector.maxSpawnRange) : -1;
}
