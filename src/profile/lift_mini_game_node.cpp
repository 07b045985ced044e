/*
 * Runs a game in which a token buys a number of tries, each try opens a present, and the opened
 * ones are paid out at the end. A reward travels through three lists of the saved container: from
 * allRewardsPool, filled for the hotel, to generatedRewardsForUser, then to currentUnlockedGifts.
 * A rule chosen at the start decides how many paws are mixed in, and a full set of opened paws
 * unlocks a pet. Beside this, token parts are gathered into tokens under a timer, and offers or
 * waiting rewards hold back the game's first activation.
 */
#include "profile/lift_mini_game_node.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "engine/core/register.h"
#include "events/events_controller.h"
#include "events/records/meta_events.h"
#include "framework/config/rows.h"
#include "framework/core/log.h"
#include "framework/time/time_helper.h"
#include "framework/util/collection_utils.h"
#include "platform/store.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/chapter_rewards_node.h"
#include "profile/join.h"
#include "profile/node_timers.h"
#include "profile/pets_node.h"
#include "profile/progress_node.h"
#include "profile/purchases_node.h"

REGISTER(MiniGameGiftsData);
REGISTER(LiftMiniGameDataContainer);

namespace {

using Reward = MiniGameConfig::GameRewardInfo;
using Rule = MiniGameConfig::SpecialRewardSetup;

constexpr int PartsPerToken = 3;

// Needs a chosen rule in specialRewardSetup; each path that leads here sets or checks it first.
Reward CreateUniqReward() {
    Reward reward;
    reward.SpecialRewardType = LiftMiniGameNode::Data().specialRewardSetup->RewardType;
    return reward;
}

template <class Row>
Row Take(std::vector<Row>& rows, std::size_t place) {
    // Moved out before the erase, which shifts the later rows and makes pointers to them useless.
    Row taken = std::move(rows[place]);
    rows.erase(rows.begin() + static_cast<std::ptrdiff_t>(place));
    return taken;
}

// One of the rows, drawn by weight: none if no row has any.
template <class Row>
Row* DrawByWeight(std::vector<Row>& rows, const std::function<bool(const Row&)>& mayCome) {
    // A barred row and one of negative weight both weigh 0, so neither can be drawn.
    const auto weight = [&](const Row& row) { return mayCome(row) ? std::max(row.Weight, 0) : 0; };
    int total = 0;
    for (const Row& row : rows) total += weight(row);
    // With weights 2, 0 and 3 the total is 5. A draw of 2 goes to 0, stays 0 at the second row and
    // falls to -3 at the third, which is taken; a draw of 1 falls to -1 at the first.
    int drawn = Random::Range(0, total);
    for (Row& row : rows)
        if ((drawn -= weight(row)) < 0) return &row;
    return nullptr;
}

std::vector<Reward> HotelRewards() {
    std::vector<MiniGameConfig::LocationGameRewardInfo>& hotels = MiniGameConfig::Instance().LocationGameRewards;
    if (hotels.empty()) return {};
    const auto* hotel = FindRow(hotels, &MiniGameConfig::LocationGameRewardInfo::LocationName, ProgressNode::CurrentSelectedLocation());
    // A hotel without rewards of its own uses those of the last row. The list is a copy, so
    // shuffling and taking leave the config whole.
    std::vector<Reward> rewards = (hotel && !hotel->GameRewards.empty() ? *hotel : hotels.back()).GameRewards;
    CollectionUtils::Shuffle(rewards);
    return rewards;
}

// A pool that has run dry is filled anew.
void DrawRewards(int amount) {
    LiftMiniGameDataContainer& game = LiftMiniGameNode::Data();
    const auto draw = [&game] { return DrawByWeight<Reward>(game.allRewardsPool, [](const Reward&) { return true; }); };
    // Fewer than the amount may come: if even the fresh pool has no row with weight, the loop
    // gives up. An amount of zero or less draws nothing.
    for (; amount > 0; amount--) {
        Reward* reward = draw();
        if (!reward) {
            game.allRewardsPool = HotelRewards();
            reward = draw();
        }
        if (!reward) return;
        // The place is worked out from the pointer, which is valid only until Take() changes the
        // pool.
        game.generatedRewardsForUser.push_back(Take(game.allRewardsPool, static_cast<std::size_t>(reward - game.allRewardsPool.data())));
    }
}

// It takes the place of another present.
void AddPaw() {
    LiftMiniGameDataContainer& game = LiftMiniGameNode::Data();
    game.generatedRewardsForUser.push_back(CreateUniqReward());
    if (!game.allRewardsPool.empty()) Take(game.allRewardsPool, static_cast<std::size_t>(Random::Range(0, static_cast<int>(game.allRewardsPool.size()))));
}

// More tries may bring the paw that was missing.
bool IsPawWonWithMoreTries() {
    const LiftMiniGameDataContainer& game = LiftMiniGameNode::Data();
    const Rule* rule = game.specialRewardSetup.get();
    // No roll is made without a rule, without a pet still to win, or before enough games have been
    // played.
    if (!rule || LiftMiniGameNode::GetPossiblePet() == PetType::None || game.totalGamesPlayed < rule->AdditionalTryLockedUntilLevel) return false;
    const int roll = Random::Range(0, 101);
    Log::Info<LiftMiniGameNode>(" *** Additional special reward roll: " + std::to_string(roll) + ":");
    const bool isWon = roll <= rule->AdditionalTryChance;
    Log::Info<LiftMiniGameNode>(isWon ? " *** Success" : " *** Fail");
    return isWon;
}

void LogRewards(const std::vector<Reward>& rewards) {
    Log::Info<LiftMiniGameNode>("Generated rewards for user");
    for (std::size_t i = 0; i < rewards.size(); i++) {
        Log::Info<LiftMiniGameNode>(" *** Reward " + std::to_string(i) + ":");
        for (const BoosterGiftSettings& booster : rewards[i].Boosters) Log::Info<LiftMiniGameNode>(EnumName(booster.Type) + ", " + std::to_string(booster.Amount));
        for (const ResourceRewardInfo& resource : rewards[i].Resources) Log::Info<LiftMiniGameNode>(EnumName(resource.Type) + ", " + std::to_string(resource.Value));
    }
}

}  // namespace

// Only the unlocking and the number of games are joined. A game under way and the token parts stay
// those of this device.
void LiftMiniGameNode::Join(LiftMiniGameDataContainer& ours, const LiftMiniGameDataContainer& theirs) {
    join::Any(ours.miniGameUnlocked, theirs.miniGameUnlocked);
    join::Greater(ours.totalGamesPlayed, theirs.totalGamesPlayed);
}

void LiftMiniGameNode::StartNewMiniGame() {
    LiftMiniGameDataContainer& game = Data();
    game.currentUnlockedGifts.clear();
    game.currentTries = MiniGameConfig::Instance().GameTries;
    game.gameInProgress = true;
    game.extraTries = game.currentTriesUsed = 0;
    game.generatedRewardsForUser.clear();
    // GenerateUniqReward() may find no rule and leave this field as it is, so the last game's rule
    // must not remain.
    game.specialRewardSetup = nullptr;
    game.isPetUnlockedInSession = false;
    BalanceNode::RemoveResource(1, ResourceType::Tokens);
    // The pool has to be full before the paws are dealt, since each paw takes one present out of
    // it.
    game.allRewardsPool = HotelRewards();
    GenerateUniqReward();
    // The paws already fill part of the tries: with 5 tries and 2 paws, 3 more rewards are drawn.
    GenerateRewardsForGame(game.currentTries - static_cast<int>(game.generatedRewardsForUser.size()), false);
    Save();
}

// Which rule decides on the paws of this game, and those that it gives for sure.
void LiftMiniGameNode::GenerateUniqReward() {
    LiftMiniGameDataContainer& game = Data();
    std::vector<Rule>& rules = MiniGameConfig::Instance().SpecialRewardSettings;
    const Rule* chosen = nullptr;
    // With no pet left to win, the rule without paws is looked for; if the config has none, the
    // game goes on without a rule.
    if (GetPossiblePet() == PetType::None) {
        chosen = FindRow(rules, &Rule::RewardPartsAmount, 0);
    } else {
        // A rule that names this game's number goes before the draw, whatever its weight or its
        // LockedUntilTries. If several do, the first one counts.
        const auto forced = std::ranges::find_if(rules, [&game](const Rule& rule) { return std::ranges::count(rule.ForcedRewardOnGameTries, game.totalGamesPlayed) > 0; });
        chosen = forced != rules.end() ? &*forced : DrawByWeight<Rule>(rules, [&game](const Rule& rule) { return game.totalGamesPlayed >= rule.LockedUntilTries; });
    }
    if (!chosen) return;
    game.specialRewardSetup = std::make_shared<Rule>(*chosen);
    // True if the rule alone deals a whole set of paws.
    game.isPetUnlockedInSession = chosen->RewardPartsAmount == PawsPerPet;
    for (int i = 0; i < chosen->RewardPartsAmount; i++) AddPaw();
}

void LiftMiniGameNode::GenerateRewardsForGame(int rewardsAmount, bool afterAdGeneration) {
    LiftMiniGameDataContainer& game = Data();
    if (afterAdGeneration && rewardsAmount > 0 && IsPawWonWithMoreTries()) {
        AddPaw();
        // The paw is one of the rewards asked for, not an extra one: of 3 rewards, 2 are left to
        // draw.
        rewardsAmount--;
        // If a set were 3 paws, a rule that dealt 2 becomes complete with this one, while a rule
        // that dealt 1 would still fall short.
        game.isPetUnlockedInSession |= game.specialRewardSetup->RewardPartsAmount == PawsPerPet - 1;
    }
    DrawRewards(rewardsAmount);
    // Mixes the paws, which were put in first, among the other presents. Rewards for further tries
    // are left in order behind those still unopened.
    if (!afterAdGeneration) CollectionUtils::Shuffle(game.generatedRewardsForUser);
    LogRewards(game.generatedRewardsForUser);
}

void LiftMiniGameNode::OnExtraUnlockGot() {
    Data().extraTries++;
    // Replaces the number of tries instead of adding to it. Their rewards are not made here but by
    // GenerateRewardsForGame().
    Data().currentTries = MiniGameConfig::Instance().GameTriesPerExtra;
    Save();
}

void LiftMiniGameNode::UseGameTry() {
    Data().currentTries--;
    Data().currentTriesUsed++;
    AddUnlockedReward();
    Save();
}

void LiftMiniGameNode::AddUnlockedReward() {
    LiftMiniGameDataContainer& game = Data();
    // Presents are opened from the front. If none is left, an empty one is still recorded, so the
    // try leaves its mark among the opened gifts.
    const Reward reward = game.generatedRewardsForUser.empty() ? Reward() : Take(game.generatedRewardsForUser, 0);
    game.currentUnlockedGifts.push_back({reward});
    if (reward.IsPaw()) EventsController::Fire(OpenedGameKeyEvent{});
}

MiniGameConfig::GameRewardInfo LiftMiniGameNode::GetFirstRewardFromPool() {
    // This draws on the pool, not on the presents meant for the player, and ignores weights. What
    // it returns is gone from the pool.
    if (Data().allRewardsPool.empty()) return {};
    const Reward reward = Take(Data().allRewardsPool, 0);
    Save();
    return reward;
}

int LiftMiniGameNode::GetUnlockedPetKeysAmount() {
    return static_cast<int>(std::ranges::count_if(Data().currentUnlockedGifts, &Reward::IsPaw, &MiniGameGiftsData::rewardInfo));
}

PetType LiftMiniGameNode::GetPossiblePet() {
    // The cat comes first, and the red panda is possible only when the cat is unlocked or has no
    // record. A pet without a record is passed over.
    for (const PetType type : {PetType::Cat, PetType::RedPanda}) {
        const PetSaveToken* pet = FindRow(PetsNode::Data().PetsData, &PetSaveToken::petType, type);
        if (pet && !pet->isUnlocked) return type;
    }
    return PetType::None;
}

// A second tap on the button that finishes it gives nothing more.
void LiftMiniGameNode::FinishMiniGame() {
    if (!std::exchange(Data().gameInProgress, false)) return;
    // Counted at the end, so throughout the first game the number is still 0, and rules that name
    // games by number have to count from there.
    Data().totalGamesPlayed++;
    ObtainUnlockedRewards();
    Save();
}

void LiftMiniGameNode::ObtainUnlockedRewards() {
    for (const MiniGameGiftsData& gift : Data().currentUnlockedGifts) {
        for (const BoosterGiftSettings& booster : gift.rewardInfo.Boosters) BoostersNode::AddBooster(booster.Type, booster.Amount, 0);
        for (const ResourceRewardInfo& resource : gift.rewardInfo.Resources) BalanceNode::AddResource(resource.Value, resource.Type);
    }
    // A paw holds no boosters or resources, so it is worth something only in a full set. An
    // incomplete set is lost when the next game clears the opened gifts.
    if (GetUnlockedPetKeysAmount() == PawsPerPet) PetsNode::UnlockPet(GetPossiblePet());
}

void LiftMiniGameNode::AddTokenPart() {
    // The first two parts only raise the count. The third pays a token, sets the count back to 0
    // and starts the timer.
    if (++Data().currentTokenParts >= PartsPerToken) {
        BalanceNode::AddResource(1, ResourceType::Tokens);
        Data().currentTokenParts = 0;
        StartTokenPartsTimer(TokenPartsRestoreTime().Span);
    }
    Save();
}

void LiftMiniGameNode::StartTokenPartsTimer(TimeSpan span) {
    Data().tokenPartsTimer = node_timers::Start(TimeHelper::Now() + span, Bind<&OnTokenPartsTimerCompleted>());
    Save();
}

void LiftMiniGameNode::OnTokenPartsTimerCompleted() {
    // A call before the time is up changes nothing.
    if (!node_timers::IsReady(Data().tokenPartsTimer)) return;
    // Timer and parts are cleared before the event is fired, so listeners find no time left and a
    // count of 0.
    Data().tokenPartsTimer = nullptr;
    Data().currentTokenParts = 0;
    EventsController::Fire(MiniGameTokensTimerFinishedEvent{});
    Save();
}

// A restored timer is given its callback again, without which its end would not clear the parts.
void LiftMiniGameNode::CheckAfterOffline() { node_timers::Restart(Data().tokenPartsTimer, Bind<&OnTokenPartsTimerCompleted>()); }

TimeUtil LiftMiniGameNode::TokenPartsRestoreTime() { return TimeUtil::FromMinutes(MiniGameConfig::Instance().TokenPartsForAdRestoreTimeMinutes); }

TimeUtil LiftMiniGameNode::TokenTimerLeftTime() {
    return Data().tokenPartsTimer ? TimeUtil::FromSpan(Data().tokenPartsTimer->LeftTime()) : TimeUtil::Zero();
}

void LiftMiniGameNode::SetMiniGamesPlayed(int amount) {
    Data().totalGamesPlayed = amount;
    Save();
}

void LiftMiniGameNode::SetGameSource(const std::string& source) {
    Data().lastStartSource = source;
    Save();
}

bool LiftMiniGameNode::CheckMiniGameActivation() {
    // Once unlocked, the game can't be activated again, so true comes back only on the call that
    // unlocks it.
    if (!CanActivateMiniGame()) return false;
    Data().miniGameUnlocked = true;
    Save();
    return true;
}

bool LiftMiniGameNode::CanActivateMiniGame() { return !Data().miniGameUnlocked && !ChapterRewardsNode::IsRewardTime() && !IsProhibitedByOffers(); }

bool LiftMiniGameNode::IsProhibitedByOffers() {
    // A timed offer holds the game back only if it is new and its timer is among the active ones.
    // No offer does so while the store has no products to show.
    const bool isTimedOneWaiting = PurchasesNode::NewTimerOfferToShow && !PurchasesNode::Data().ActiveOfferTimers.empty();
    return !Store::Products().empty() && (PurchasesNode::OneTimeOfferToShow || isTimedOneWaiting);
}

bool LiftMiniGameNode::CheckMiniGameTutor() {
    return ProgressNode::IsTutorialEventCompleted(MinigameTutorStartedKey) && !ProgressNode::IsTutorialEventCompleted(MinigameTutorCompleteKey);
}

void LiftMiniGameNode::SwapUniqRewards() {
    LiftMiniGameDataContainer& game = Data();
    if (!game.specialRewardSetup || PetsNode::IsPetUnlocked(PetType::RedPanda)) return;
    // Pointers stay valid because rows are overwritten in place and the pool keeps its size.
    // Shuffling them gives different places, so no paw lands on another.
    std::vector<Reward*> places;
    for (Reward& reward : game.allRewardsPool) places.push_back(&reward);
    CollectionUtils::Shuffle(places);
    // If a set were 3 paws and 1 is opened, 2 presents turn into paws, or fewer if the pool is
    // smaller. With a full set nothing changes.
    const int missing = std::min(PawsPerPet - GetUnlockedPetKeysAmount(), static_cast<int>(places.size()));
    for (int i = 0; i < missing; i++) *places[static_cast<std::size_t>(i)] = CreateUniqReward();
}
