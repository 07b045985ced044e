/*
 * Plays the lift game from buying in to being paid, with presents few enough to count. Starting a
 * game draws as many presents as there are tries and leaves the rest in a pool, using a try moves
 * one to the unlocked gifts, and finishing pays them out. Extra tries draw from the same pool, and
 * paws, the parts of a pet, can take the place of presents. The tests mostly read the node's saved
 * data, which must also survive a restart.
 */
#include "engine/base/random.h"
#include "events/records/meta_events.h"
#include "framework/config/mini_game_config.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/lift_mini_game_node.h"
#include "profile/pets_node.h"
#include "profile/profile_world.h"

namespace {

using Lift = LiftMiniGameNode;
using Reward = MiniGameConfig::GameRewardInfo;

// Five tries, and eight presents of 1 to 8 gold.
class LiftMiniGameTest : public ProfileTest {
protected:
    LiftMiniGameTest() {
        // The configuration has to be among the assets before its instance is asked for.
        Assets::Add(std::make_unique<MiniGameConfig>(), "configs/MiniGameConfig");
        config = &MiniGameConfig::Instance();
        config->GameTries = 5;
        config->GameTriesPerExtra = 2;
        config->LocationGameRewards = {{HotelName::Island, {Gold(99)}}, {HotelName::WestRoad, {}}};
        // Index 1 is the second hotel of the line above. The 99 gold of the other hotel would show
        // in the sums if the wrong list were used.
        for (int value = 1; value <= 8; value++) config->LocationGameRewards[1].GameRewards.push_back(Gold(value));
        SetPaws(0);
        PetsNode::Data().PetsData = {{PetType::Cat}, {PetType::RedPanda}};
    }

    static Reward Gold(int value) {
        Reward reward;
        reward.Resources = {{ResourceType::Gold, value}};
        // Equal weights give each present the same chance.
        reward.Weight = 1;
        return reward;
    }
    void SetPaws(int parts, int chanceOfMore = 0) {
        // The list is replaced by this single rule; a test that needs a second one adds it
        // afterwards.
        config->SpecialRewardSettings = {{MiniGameConfig::SpecialRewardType::Pet, parts, 1, {}, chanceOfMore}};
    }
    static void BuyTries() {
        // The presents are drawn before the tries are added, so that a new try finds something to
        // open.
        Lift::GenerateRewardsForGame(MiniGameConfig::Instance().GameTriesPerExtra, true);
        Lift::OnExtraUnlockGot();
    }
    static void UseAllTries() {
        while (Lift::Data().currentTries > 0) Lift::UseGameTry();
    }
    static int GoldWon() {
        int gold = 0;
        for (const MiniGameGiftsData& gift : Lift::Data().currentUnlockedGifts)
            for (const ResourceRewardInfo& resource : gift.rewardInfo.Resources) gold += resource.Value;
        return gold;
    }

    MiniGameConfig* config;
};

}  // namespace

TEST_F(LiftMiniGameTest, ATokenBuysAsManyPresentsAsTries) {
    Lift::StartNewMiniGame();
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Tokens), 0);
    EXPECT_EQ(Lift::Data().generatedRewardsForUser.size(), 5u);
    // Five of the eight presents were drawn, so three are left.
    EXPECT_EQ(Lift::Data().allRewardsPool.size(), 3u);

    Lift::UseGameTry();
    const int first = GoldWon();
    EXPECT_GT(first, 0);
    Restart();  // the game goes on as it was
    EXPECT_EQ(Lift::Data().currentTries, 4);
    EXPECT_EQ(GoldWon(), first);
    // Taking from the pool empties it: three calls bring a present, and the fourth an empty one
    // instead of failing.
    for (int i = 0; i < 3; i++) EXPECT_EQ(Lift::GetFirstRewardFromPool().Resources.size(), 1u);
    EXPECT_TRUE(Lift::GetFirstRewardFromPool().Resources.empty());

    UseAllTries();
    // The balance is read before finishing, because what was won is paid only then.
    const int before = BalanceNode::GetResourceCount(ResourceType::Gold), won = GoldWon();
    Lift::FinishMiniGame();
    Lift::FinishMiniGame();  // a second tap
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Gold), before + won);
    EXPECT_EQ(Lift::Data().totalGamesPlayed, 1);
}

TEST_F(LiftMiniGameTest, BoughtTriesAllBringSomethingThoughThePoolIsEmpty) {
    Lift::StartNewMiniGame();
    UseAllTries();
    // One present is left for two bought tries, so the second has to come from elsewhere.
    Lift::Data().allRewardsPool.resize(1);
    BuyTries();
    EXPECT_EQ(Lift::Data().currentTries, 2);
    UseAllTries();
    for (const MiniGameGiftsData& gift : Lift::Data().currentUnlockedGifts) EXPECT_EQ(gift.rewardInfo.Resources.size(), 1u);
}

TEST_F(LiftMiniGameTest, ThreePawsInOneGameBringTheCatAndThenTheRedPanda) {
    const Heard<OpenedGameKeyEvent> paws;
    SetPaws(3);
    Lift::StartNewMiniGame();
    EXPECT_TRUE(Lift::Data().isPetUnlockedInSession);
    UseAllTries();
    EXPECT_EQ(paws.events.size(), 3u);
    // The paws count among the five tries: three paws and two presents.
    EXPECT_EQ(Lift::Data().currentUnlockedGifts.size(), 5u);
    // The third paw does not give the pet yet; finishing the game does.
    EXPECT_FALSE(PetsNode::IsPetUnlocked(PetType::Cat));
    Lift::FinishMiniGame();
    EXPECT_TRUE(PetsNode::IsPetUnlocked(PetType::Cat));

    // Two for sure; the third comes with more tries, which bring another present besides.
    SetPaws(2, 100);
    Lift::StartNewMiniGame();
    EXPECT_FALSE(Lift::Data().isPetUnlockedInSession);
    UseAllTries();
    BuyTries();
    // The two from the first tries and one from the two bought ones complete the set.
    EXPECT_TRUE(Lift::Data().isPetUnlockedInSession);
    EXPECT_EQ(Lift::Data().generatedRewardsForUser.size(), 2u);
    UseAllTries();
    Lift::FinishMiniGame();
    EXPECT_TRUE(PetsNode::IsPetUnlocked(PetType::RedPanda));

    // Whoever has both finds no paws: the rule without any holds.
    config->SpecialRewardSettings.push_back({MiniGameConfig::SpecialRewardType::Pet, 0, 0, {}});
    Lift::StartNewMiniGame();
    UseAllTries();
    EXPECT_EQ(Lift::GetUnlockedPetKeysAmount(), 0);
    EXPECT_EQ(Lift::GetPossiblePet(), PetType::None);
}

TEST_F(LiftMiniGameTest, MissingPawsCanTakeThePlaceOfPresents) {
    SetPaws(1);
    Lift::StartNewMiniGame();
    UseAllTries();
    const auto paws = [] { return std::ranges::count_if(Lift::Data().allRewardsPool, &Reward::IsPaw); };
    const std::size_t left = Lift::Data().allRewardsPool.size();
    Lift::SwapUniqRewards();
    // A set has three paws and one was found, so two presents of the pool are exchanged for paws
    // and its size stays the same.
    EXPECT_EQ(paws(), 2);
    EXPECT_EQ(Lift::Data().allRewardsPool.size(), left);
}

TEST_F(LiftMiniGameTest, TheNumberOfGamesPlayedCanForceARule) {
    SetPaws(0);
    // The added rule brings three paws when the number of games played is 1 or 6.
    config->SpecialRewardSettings.push_back({MiniGameConfig::SpecialRewardType::Pet, 3, 0, {1, 6}, 0, 0, 1000});
    std::vector<int> paws;
    for (int played = 0; played < 8; played++) {
        Lift::SetMiniGamesPlayed(played);
        Lift::StartNewMiniGame();
        // The game is not finished, so the cat stays locked and can still be played for in the
        // later rounds.
        UseAllTries();
        paws.push_back(Lift::GetUnlockedPetKeysAmount());
    }
    EXPECT_THAT(paws, testing::ElementsAre(0, 3, 0, 0, 0, 0, 3, 0));
}

TEST_F(LiftMiniGameTest, ThreeVideosMakeATokenAndThenRest) {
    const Heard<MiniGameTokensTimerFinishedEvent> rested;
    config->TokenPartsForAdRestoreTimeMinutes = 60;
    const int tokens = BalanceNode::GetResourceCount(ResourceType::Tokens);
    for (int i = 0; i < 3; i++) {
        EXPECT_EQ(Lift::Data().tokenPartsTimer, nullptr);
        // The count goes 0, 1, 2; the third part turns into a token, sets it back to 0 and starts
        // the rest.
        EXPECT_EQ(Lift::Data().currentTokenParts, i);
        Lift::AddTokenPart();
    }
    EXPECT_EQ(BalanceNode::GetResourceCount(ResourceType::Tokens), tokens + 1);
    EXPECT_EQ(Lift::Data().currentTokenParts, 0);
    Restart(TimeSpan(0, 30, 0));
    // Half of the 60 minutes went by while the game was closed, which leaves 1,800 seconds, give
    // or take the time the test takes.
    EXPECT_NEAR(Lift::TokenTimerLeftTime().Seconds(), 30 * 60, 2);
    // In all 61 minutes have passed, one more than the rest lasts, so the timer is gone and its
    // end was told once.
    Restart(TimeSpan(0, 31, 0));
    EXPECT_EQ(Lift::Data().tokenPartsTimer, nullptr);
    EXPECT_EQ(rested.events.size(), 1u);
}
