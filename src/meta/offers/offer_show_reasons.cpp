#include "meta/offers/offer_show_reasons.h"

#include <functional>
#include <limits>
#include <map>

#include "engine/base/numbers.h"
#include "engine/core/enums.h"
#include "engine/core/json.h"
#include "engine/core/text.h"
#include "events/events_controller.h"
#include "events/records/economy_events.h"
#include "events/records/level_events.h"
#include "events/records/meta_events.h"
#include "events/records/purchase_events.h"
#include "events/records/startup_events.h"
#include "framework/config/hotel_upgrade.h"
#include "framework/core/log.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/time/time_helper.h"
#include "framework/time/timers_manager.h"
#include "framework/util/helper.h"
#include "framework/windows/ui_manager.h"
#include "meta/special_offers_mediator.h"
#include "profile/at_event_level_data.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/game_events_node.h"
#include "profile/lift_mini_game_node.h"
#include "profile/lives_node.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"
#include "profile/upgrades_node.h"
#include "splittests/behaviors_manager.h"

namespace {

using Info = OfferShowReasonsInfo;
using Comparison = std::function<bool(int, int)>;  // of a measured number with the table's

Comparison GetComprasionFromString(const std::string& text) {
    static const std::map<std::string, Comparison> comparisons{{"<", std::less<int>()},
                                                               {"<=", std::less_equal<int>()},
                                                               {"==", std::equal_to<int>()},
                                                               {">=", std::greater_equal<int>()},
                                                               {">", std::greater<int>()}};
    const auto found = comparisons.find(text);
    if (found == comparisons.end()) throw DataError("\"" + text + "\" is no comparison");
    return found->second;
}

int Number(const std::string& text, int ifEmpty = -1) {
    if (text.empty()) return ifEmpty;
    if (const std::optional<int> number = NumberFrom<int>(text)) return *number;
    throw DataError("\"" + text + "\" is no number");
}

template <class Enum>
Enum Named(const std::string& name, bool ignoreCase = false) {
    for (const Enum value : EnumValues<Enum>())
        if (ignoreCase ? EqualsIgnoringCase(EnumName(value), name) : EnumName(value) == name) return value;
    throw DataError("\"" + name + "\" is unknown");
}

const AnalyticsDataContainer& Player() { return AnalyticsNode::Data(); }
int Amount(ResourceType type) { return type == ResourceType::Gold || type == ResourceType::Gems ? BalanceNode::GetResourceCount(type) : 0; }

// Listens to some events, each of which may change its value.
class Watcher : public OfferShowReasonBase {
protected:
    template <class... Events>
    void Watch() {
        (EventsController::Subscribe<Events, &OfferShowReasonBase::OnEventTriggered>(static_cast<OfferShowReasonBase*>(this)), ...);
    }
    // Gold and gems are the only ones that offers can wait for.
    void WatchResource(ResourceType type) {
        if (type == ResourceType::Gold) Watch<GoldAmountChangedEvent>();
        if (type == ResourceType::Gems) Watch<GemsCountChangedEvent>();
    }
};

// A condition of one line, without a memory of its own.
class Simple : public Watcher {
public:
    std::function<bool()> holds;

protected:
    bool GetResult() override { return holds(); }
};

template <class... Events>
std::unique_ptr<OfferShowReasonBase> When(std::function<bool()> holds) {
    struct Reason : Simple {
        Reason() { Watch<Events...>(); }
    };
    auto reason = std::make_unique<Reason>();
    reason->holds = std::move(holds);
    return reason;
}

// ---- levels

AtLevelData Level(const Info& info, int number) { return {Named<HotelName>(info.Param1, true), Named<LevelDifficulty>(info.Param2, true), number}; }

std::unique_ptr<OfferShowReasonBase> IfWinLevel(const Info& info) {
    const AtLevelData next = Level(info, Number(info.Param3, 0) + 1);
    return When<LevelCompletedEvent>([next] { return next.IsCurrentLevel(); });
}

std::unique_ptr<OfferShowReasonBase> IfLoseLevel(const Info& info) {
    const AtLevelData level = Level(info, Number(info.Param3, 1));
    return When<GameGiveup, GameForceQuitEvent>([level] {
        if (!GameEventsNode::IsInsideEvent()) return level.IsCurrentLevel() && Player().CurrentLevelLostTimes == 1;
        const AtEventLevelData eventLevel{GameEventsNode::Data().lastActiveEventName, HotelName::WestRoad, level.LevelInHardness()};
        return eventLevel.IsCurrentLevel() && Player().CurrentEventLevelLostTimes == 1;
    });
}

std::unique_ptr<OfferShowReasonBase> IfWinAnyLevel(const Info&) {
    return When<LevelCompletedEvent>([] { return true; });
}
std::unique_ptr<OfferShowReasonBase> IfLoseAnyLevel(const Info&) {
    return When<GameGiveup, GameForceQuitEvent>(
        [] { return (GameEventsNode::IsInsideEvent() ? Player().CurrentEventLevelLostTimes : Player().CurrentLevelLostTimes) > 0; });
}

std::unique_ptr<OfferShowReasonBase> IfLevelCompletedCount(const Info& info) {
    const bool isAll = info.Param3.empty() || info.Param3 == "All";
    const LevelDifficulty difficulty = isAll ? LevelDifficulty::Starting : Named<LevelDifficulty>(info.Param3, true);
    return When<LevelCompletedEvent>([=, compare = GetComprasionFromString(info.Param1), border = Number(info.Param2)] {
        if (isAll) return compare(ProgressNode::TotalLevelsPassed(), border);
        const auto& passed = ProgressNode::Data().LevelsPassedOfDifficulty;
        const auto count = passed.find(difficulty);
        return compare(count == passed.end() ? 0 : count->second, border);
    });
}

// ---- a number that has just gone down, or up, and is still within a border

enum class Way { Down, Up };

class Drift : public Watcher {
public:
    Drift(Way way, int border, std::function<int()> amount) : direction(way), border(border), amount(std::move(amount)) {}

protected:
    void NoteEvent() override {
        const int now = amount(), before = std::exchange(prevAmount, now).value_or(now);
        hasMoved = direction == Way::Down ? now < before : now > before;
    }
    bool GetResult() override { return hasMoved && (direction == Way::Down ? *prevAmount >= border : *prevAmount <= border); }

private:
    const Way direction;
    const int border;
    std::function<int()> amount;
    std::optional<int> prevAmount;  // none until it has been asked for once
    bool hasMoved = false;
};

template <Way way>
std::unique_ptr<OfferShowReasonBase> IfResource(const Info& info) {
    struct Reason : Drift {
        Reason(ResourceType type, int border) : Drift(way, border, [type] { return Amount(type); }) { WatchResource(type); }
    };
    return std::make_unique<Reason>(Named<ResourceType>(info.Param1), Number(info.Param2));
}

// Any booster that changes ends what another one has begun.
template <Way way>
std::unique_ptr<OfferShowReasonBase> IfBooster(const Info& info) {
    struct Reason : Drift {
        Reason(BoosterType type, int border) : Drift(way, border, [type] { return BoostersNode::GetBoosterCount(type); }) {
            Watch<BoosterAmountChangedEvent>();
        }
    };
    return std::make_unique<Reason>(Named<BoosterType>(info.Param1), Number(info.Param2));
}

template <Way way>
std::unique_ptr<OfferShowReasonBase> IfLives(const Info& info) {
    struct Reason : Drift {
        explicit Reason(int border) : Drift(way, border, LivesNode::Lives) { Watch<LivesAmountChangedEvent>(); }
    };
    return std::make_unique<Reason>(Number(info.Param1));
}

// ---- what the player has

std::unique_ptr<OfferShowReasonBase> IfResourceCount(const Info& info) {
    struct Reason : Simple {
        explicit Reason(ResourceType type) { WatchResource(type); }
    };
    const ResourceType type = Named<ResourceType>(info.Param1);
    auto reason = std::make_unique<Reason>(type);
    reason->holds = [=, compare = GetComprasionFromString(info.Param2), border = Number(info.Param3)] { return compare(Amount(type), border); };
    return reason;
}

std::unique_ptr<OfferShowReasonBase> IfBoosterCount(const Info& info) {
    const BoosterType type = info.Param1 == "All" ? BoosterType::None : Named<BoosterType>(info.Param1);
    return When<BoosterAmountChangedEvent>([=, compare = GetComprasionFromString(info.Param2), border = Number(info.Param3)] {
        return compare(type == BoosterType::None ? BoostersNode::GetCurrentLocationBoosterCount() : BoostersNode::GetBoosterCount(type), border);
    });
}

std::unique_ptr<OfferShowReasonBase> IfPurchasedBoosters(const Info& info) {
    return When<OfferPurchasedEvent>(
        [compare = GetComprasionFromString(info.Param1), border = Number(info.Param2)] { return compare(Player().PurchasedBoosters, border); });
}

std::unique_ptr<OfferShowReasonBase> IfRFMGroup(const Info& info) {
    return When<InAppPurchaseEvent>([r = RGroup(Number(info.Param1)), m = MGroup(Number(info.Param3))] {
        return AnalyticsNode::GetRGroup() == r && AnalyticsNode::GetMGroup() == m;
    });
}

std::unique_ptr<OfferShowReasonBase> IfInspectorPurchased(const Info& info) {
    return When<InspectorPurchasedEvent>([hotel = Named<HotelName>(info.Param1)] {
        const auto& away = PurchasesNode::Data().PurchasedOffInspector;
        const auto found = away.find(hotel);
        return found != away.end() && found->second;
    });
}

std::unique_ptr<OfferShowReasonBase> IfMiniGamePlayed(const Info& info) {
    return When<MiniGameFinishedEvent>([compare = GetComprasionFromString(info.Param1), border = Number(info.Param2)] {
        return compare(LiftMiniGameNode::Data().totalGamesPlayed, border);
    });
}

// It counts from the next check on that something else causes.
std::unique_ptr<OfferShowReasonBase> IfAbTestGroupEnabled(const Info& info) {
    struct Reason : Simple {
        Reason() { EventsController::Subscribe<&Reason::OnBehaviorsInit>(this); }
        void OnBehaviorsInit(const BehaviorsInitializedEvent&) { UpdateResult(); }
    };
    auto reason = std::make_unique<Reason>();
    reason->holds = [name = info.Param1, group = info.Param2] {
        const IGameBehavior* test = BehaviorsManager::GetBehavior(name);
        return test && test->isTesting && test->Enabled && test->Variant() == group;
    };
    return reason;
}

// ---- upgrades

// True for the one check that the closing window causes.
std::unique_ptr<OfferShowReasonBase> IfCloseUpgradesWithoutBuy(const Info&) {
    struct Reason : Watcher {
        bool isClosedWithoutUpgrade = false;
        Reason() { EventsController::Subscribe<&Reason::OnUpgradesWindowClosed>(this); }
        void OnUpgradesWindowClosed(const UpgradesWindowClosedPurchaseState& event) {
            isClosedWithoutUpgrade = !event.IsClosedAfterPurchase;
            OnEventTriggered();
            if (std::exchange(isClosedWithoutUpgrade, false)) UpdateResult();
        }
        bool GetResult() override { return isClosedWithoutUpgrade; }
    };
    return std::make_unique<Reason>();
}

struct Cheapest {
    Ref<HotelUpgradeBase> upgrade;
    int gold = std::numeric_limits<int>::max(), gems = std::numeric_limits<int>::max();
};

// The cheapest next level of anything in this hotel that isn't on its way. The last of equal ones counts.
Cheapest FindCheapestUpgrade() {
    Cheapest cheapest;
    HotelUpgradesSaveToken* hotel = UpgradesNode::GetUpgradesDataForHotel(ProgressNode::CurrentSelectedLocation());
    if (!HotelUpgradesAsset::Current || !hotel) return cheapest;
    for (const Ref<HotelUpgradeBase>& upgrade : HotelUpgradesAsset::Current->setOfUpgradesForHotel) {
        if (!upgrade || !upgrade->unlockAtLevel.IsOpenByProgress(false)) continue;
        const UpgradeSaveToken* state = UpgradesNode::GetDataForUpgrade(*upgrade);
        if (!state || state->isDelivering || state->level + 1 >= upgrade->GetMaxLevelInDifficulty(ProgressNode::CurrentDifficultyOnLocation()))
            continue;
        const auto price = [&](ResourceType type) {
            for (const ResourceRewardInfo& part : upgrade->GetPrice(state->level + 1, false))
                if (part.Type == type) return part.Value;
            return -1;
        };
        const int gold = price(ResourceType::Gold), gems = price(ResourceType::Gems);
        if (gold <= cheapest.gold && gems <= cheapest.gems) cheapest = {upgrade, gold, gems};
    }
    return cheapest;
}

std::unique_ptr<OfferShowReasonBase> IfNotEnoughUpgrade(const Info&) {
    struct Reason : Watcher {
        Ref<HotelUpgradeBase> lessCostUpgrade;
        Reason() {
            Watch<GoldAmountChangedEvent, GemsCountChangedEvent>();
            EventsController::Subscribe<UpgradeObtainedEvent, &Reason::Choose>(this);
            EventsController::Subscribe<LocationInited, &Reason::Choose>(this);
        }
        void Choose() {
            if (const Cheapest cheapest = FindCheapestUpgrade(); cheapest.upgrade) lessCostUpgrade = cheapest.upgrade;
            OnEventTriggered();
        }
        bool GetResult() override {
            if (!lessCostUpgrade) return false;
            const UpgradeSaveToken* state = UpgradesNode::GetDataForUpgrade(*lessCostUpgrade);
            return state && !UpgradesNode::CanBuyUpgrade(*lessCostUpgrade, *state, GameEventsNode::IsInsideEvent());
        }
    };
    return std::make_unique<Reason>();
}

// An offer that holds the upgrade is still on the screen when it arrives.
std::unique_ptr<OfferShowReasonBase> IfUpgradeLevelCheck(const Info& info) {
    struct Reason : Simple {
        Reason() {
            Watch<LocationInited>();
            EventsController::Subscribe<UpgradeObtainedEvent, &Reason::OnUpgradePurchased>(this);
        }
        void OnUpgradePurchased() {
            if (!UIManager::IsWindowsOpened(WindowsEnum::SpecialOfferWindow)) OnEventTriggered();
        }
    };
    const std::vector<std::string> upgrade = Split(info.Param1, ',');
    if (upgrade.size() != 3) throw DataError("\"" + info.Param1 + "\" isn't a hotel, an upgrade's type and its number");
    auto reason = std::make_unique<Reason>();
    reason->holds = [hotel = HotelName(Number(upgrade[0])), type = HotelUpgradeType(Number(upgrade[1])), number = Number(upgrade[2]),
                     compare = GetComprasionFromString(info.Param2), target = Number(info.Param3)] {
        if (ProgressNode::CurrentSelectedLocation() != hotel) return false;
        const UpgradeSaveToken* state = UpgradesNode::GetDataForUpgrade(hotel, type, number);
        return state && compare(state->level, target);
    };
    return reason;
}

// ---- other offers

std::unique_ptr<OfferShowReasonBase> IfOfferPurchased(const Info& info) {
    return When<OfferPurchasedEvent>([offer = info.Param1] { return PurchasesNode::IsOfferPurchased(offer); });
}

// Both stay true for the rest of the run.
struct OfferEnded : Watcher {
    std::string offerId;
    bool hasEnded = false;
    explicit OfferEnded(std::string offer) : offerId(std::move(offer)) { EventsController::Subscribe<&OfferEnded::OnOfferEnd>(this); }
    void OnOfferEnd(const OfferEndedEvent& event) {
        hasEnded = hasEnded || event.OfferId == offerId;
        OnEventTriggered();
    }
    bool GetResult() override { return hasEnded; }
};
std::unique_ptr<OfferShowReasonBase> IfOfferTimerEnd(const Info& info) { return std::make_unique<OfferEnded>(info.Param1); }

std::unique_ptr<OfferShowReasonBase> IfOfferActive(const Info& info) {
    struct Reason : OfferEnded {
        using OfferEnded::OfferEnded;
        bool GetResult() override { return hasEnded = hasEnded || PurchasesNode::GetOfferTimerInfo(offerId); }
    };
    return std::make_unique<Reason>(info.Param1);
}

std::unique_ptr<OfferShowReasonBase> IfOfferShowLevelFrequency(const Info& info) {
    return When<LevelCompletedEvent>([offer = info.Param1, compare = GetComprasionFromString(info.Param2), border = Number(info.Param3)] {
        const int shownAt = PurchasesNode::GetOfferShowlevel(offer);
        return shownAt == -1 || compare(ProgressNode::TotalLevelsPassed() - shownAt, border);
    });
}

// A timer says when enough time has gone by. All who wait equally long for the same offer share it.
std::unique_ptr<OfferShowReasonBase> IfOfferShowTimeFrequency(const Info& info) {
    struct Reason : Watcher {
        const std::string offerId, timerId;
        const Comparison compare;
        const int border;  // seconds

        explicit Reason(const Info& info)
            : offerId(info.Param1),
              timerId(info.Param1 + "_" + info.Param3),
              compare(GetComprasionFromString(info.Param2)),
              border(Number(info.Param3)) {
            EventsController::Subscribe<&Reason::OnOfferActivated>(this);
            EventsController::Subscribe<&Reason::OnCooldownEnded>(this);
            StartOfferCooldown();
        }
        void OnOfferActivated(const OfferReadyEvent& event) {
            if (event.OfferId != offerId || !event.IsReady) return;
            OnEventTriggered();
            StartOfferCooldown();
        }
        void OnCooldownEnded(const OfferReasonCooldownEvent& event) {
            if (event.TimerId == timerId) OnEventTriggered();
        }
        void StartOfferCooldown() const {
            TimersManager* timers = TimersManager::Instance();
            if (!timers || timers->GetTimerTask(timerId)) return;
            const std::optional<DateTime> activated = PurchasesNode::GetOfferActivatedTime(offerId);
            if (!activated) return;
            timers->CreateTimerTask(timerId, TimeHelper::Now(), activated->AddSeconds(border + 1.0),
                                    Bind(nullptr, [id = timerId] { EventsController::Fire(OfferReasonCooldownEvent{id}); }));
        }
        bool GetResult() override {
            const std::optional<DateTime> activated = PurchasesNode::GetOfferActivatedTime(offerId);
            return !activated || compare(static_cast<int>((TimeHelper::Now() - *activated).TotalSeconds()), border);
        }
    };
    return std::make_unique<Reason>(info);
}

struct Kind {
    std::unique_ptr<OfferShowReasonBase> (*make)(const Info&);
    int parameters;  // that it reads
};

const std::map<OfferShowReasons, Kind>& Kinds() {
    using enum OfferShowReasons;
    static const std::map<OfferShowReasons, Kind> kinds{
        {WinLevel, {IfWinLevel, 3}},
        {LoseLevel, {IfLoseLevel, 3}},
        {WinAnyLevel, {IfWinAnyLevel, 0}},
        {LoseAnyLevel, {IfLoseAnyLevel, 0}},
        {ResourceDropTo, {IfResource<Way::Down>, 2}},
        {ResourceGainTo, {IfResource<Way::Up>, 2}},
        {BoosterDropTo, {IfBooster<Way::Down>, 2}},
        {BoosterGainTo, {IfBooster<Way::Up>, 2}},
        {LiveDropTo, {IfLives<Way::Down>, 1}},
        {LiveUpTo, {IfLives<Way::Up>, 1}},
        {CloseUpgradesWithoutBuy, {IfCloseUpgradesWithoutBuy, 0}},
        {AbTestGroupEnabled, {IfAbTestGroupEnabled, 2}},
        {OfferTimerEnd, {IfOfferTimerEnd, 1}},
        {OfferPurchased, {IfOfferPurchased, 1}},
        {ResourceCount, {IfResourceCount, 3}},
        {LevelCompletedCount, {IfLevelCompletedCount, 3}},
        {OfferShowLevelFrequency, {IfOfferShowLevelFrequency, 3}},
        {PurchasedBoosters, {IfPurchasedBoosters, 2}},
        {BoosterCount, {IfBoosterCount, 3}},
        {NotEnoughUpgrade, {IfNotEnoughUpgrade, 0}},
        {RFMGroup, {IfRFMGroup, 3}},
        {OfferShowTimeFrequency, {IfOfferShowTimeFrequency, 3}},
        {UpgradeLevelCheck, {IfUpgradeLevelCheck, 3}},
        {InspectorPurchased, {IfInspectorPurchased, 1}},
        {MiniGamePlayed, {IfMiniGamePlayed, 2}},
        {OfferActive, {IfOfferActive, 1}},
    };
    return kinds;
}

std::unique_ptr<OfferShowReasonBase> MakeOrExplain(const Kind& kind, const Info& info) {
    try {
        return kind.make(info);
    } catch (const DataError& error) {
        Log::Error("Offers", EnumName(info.Type) + ": " + error.what());
        return When<>([] { return false; });
    }
}

}  // namespace

std::unique_ptr<OfferShowReasonBase> OfferShowReasonBase::Make(const Info& info, Action<OfferShowReasons> onChanged) {
    const auto kind = Kinds().find(info.Type);
    if (kind == Kinds().end()) return nullptr;
    auto reason = MakeOrExplain(kind->second, info);
    reason->type = info.Type;
    reason->onChangedAction = std::move(onChanged);
    reason->NoteEvent();
    if (info.Type != OfferShowReasons::NotEnoughUpgrade) reason->UpdateResult();  // nobody has looked at the prices yet
    return reason;
}

void OfferShowReasonBase::Check(const Info& info) {
    const auto kind = Kinds().find(info.Type);
    if (kind == Kinds().end()) throw DataError(EnumName(info.Type) + " is no condition");
    const std::string* const parameters[]{&info.Param1, &info.Param2, &info.Param3};
    for (int i = kind->second.parameters; i < 3; i++)
        if (!parameters[i]->empty()) throw DataError(EnumName(info.Type) + ": \"" + *parameters[i] + "\" means nothing");
    try {
        kind->second.make(info);
    } catch (const DataError& error) {
        throw DataError(EnumName(info.Type) + ": " + error.what());
    }
}

bool OfferShowReasonBase::UpdateResult() {
    prevValue = currValue;
    return currValue = GetResult();
}

void OfferShowReasonBase::OnEventTriggered() {
    NoteEvent();
    UpdateResult();
    if (prevValue != currValue) onChangedAction(type);
}
