/*
 * Offers a new round of the lift game for a token and shows the pet that can be won. Start wires
 * the buttons and the purchase event and sets up what depends on the split test and the pet.
 * Update redraws the price, the token count and the video progress from the profile, so changes
 * there need no call to the window. A token in hand opens the game straight away; otherwise a
 * purchase is begun, and its event opens the game.
 */
#include "meta/liftgame/lift_mini_game_start_window.h"

#include <algorithm>
#include <array>

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/purchase_events.h"
#include "framework/config/mini_game_config.h"
#include "framework/config/pet_upgrade_base.h"
#include "framework/config/pets_config.h"
#include "framework/windows/ui_manager.h"
#include "meta/liftgame/lift_mini_game_window.h"
#include "meta/liftgame/pet_picture.h"
#include "meta/purchases_manager.h"
#include "meta/store/products.h"
#include "profile/balance_node.h"
#include "profile/lift_mini_game_node.h"
#include "services/max_controller.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "ui/countdown_text.h"
#include "ui/tutorial/ui_tooltip_clicker.h"

REGISTER(LiftMiniGameStartWindow);

namespace {

constexpr Color MissingPart{0.33f, 0.33f, 0.33f, 1};
constexpr std::array BarFill{0.f, 0.14f, 0.513f};  // by the parts that the player has

UniversalInapp* TokenProduct() { return UniversalInapp::Find(MiniGameConfig::Instance().inAppId); }

bool HasToken() { return BalanceNode::CanSpend(1, ResourceType::Tokens); }

// The player may have closed the window meanwhile.
void OnTokenPartVideoWatched(AdState state) {
    if (state == AdState::RewardReceived) LiftMiniGameNode::AddTokenPart();
}

}  // namespace

void LiftMiniGameStartWindow::Start() {
    startGameButton->Add(Bind<&LiftMiniGameStartWindow::OnStartButtonClicked>(this));
    watchAdButton->Add(Bind<&LiftMiniGameStartWindow::OnWatchAdButtonClicked>(this));
    EventsController::Subscribe<&LiftMiniGameStartWindow::OnInAppPurchase>(this);
    if (UniversalInapp* token = TokenProduct()) token->SetTokenInapp();
    ShowGroup();
    ShowPet();
}

void LiftMiniGameStartWindow::ShowGroup() {
    const auto* test = BehaviorsManager::GetBehavior<LiftMiniGameBehavior>();
    // Without the test the default group applies, which hides both blocks.
    const LiftMiniGameGroup group = test ? test->GetCurrentGroupType() : LiftMiniGameGroup::A_default;
    bGroupContent->SetActive(group == LiftMiniGameGroup::B_inapp);
    cGroupContent->SetActive(group == LiftMiniGameGroup::C_add);
}

// The next one that can be won. The last one stays where it is.
void LiftMiniGameStartWindow::ShowPet() {
    const PetType next = LiftMiniGameNode::GetPossiblePet();
    // With no pet left to win, the red panda is shown and the price is hidden.
    const PetType shown = next == PetType::None ? PetType::RedPanda : next;
    petImage->Show(shown);
    petPrice->SetActive(next != PetType::None);
    const PetUpgradeBase* pet = PetsConfigManager::GetPetConfig(shown);
    const char* ability = shown == PetType::Cat ? "Minigame/CatTooltip" : "Minigame/PandaTooltip";
    // The cooldown is that of the first upgrade level. Without a config the tooltip keeps its
    // text.
    if (pet) petTooltip->SetText(Localization::Format(ability, pet->petUpgradeLevels.front().petAbilityCooldown), false);
}

void LiftMiniGameStartWindow::Update() {
    const bool isForSale = PurchasesManager::IsForSale(MiniGameConfig::Instance().inAppId);
    tokensCounter->SetText(std::to_string(BalanceNode::GetResourceCount(ResourceType::Tokens)));
    startGameButton->interactable = HasToken() || isForSale;
    // The price appears just when a tap would start a purchase. With a token in hand, or with
    // nothing for sale, its place stays empty.
    startGameButtonText->SetText(
        Localization::Format("Minigame/PlayButton", HasToken() || !isForSale ? "" : PurchasesManager::GetPriceString(MiniGameConfig::Instance().inAppId)));
    ShowTokenParts();
}

void LiftMiniGameStartWindow::ShowTokenParts() {
    const LiftMiniGameDataContainer& game = LiftMiniGameNode::Data();
    // With 1 part the first image gets the default colour and the others the grey.
    for (std::size_t i = 0; i < tokenParts.size(); i++) tokenParts[i]->color = static_cast<int>(i) < game.currentTokenParts ? Color{} : MissingPart;
    // Clamped to the three entries of BarFill: 1 part gives 0.14, and 2 or more give 0.513.
    progressBarFiller->fillAmount = BarFill[std::clamp(game.currentTokenParts, 0, 2)];
    // A running timer blocks the button even if a video is ready, and the text then counts down.
    watchAdButton->interactable = !game.tokenPartsTimer && MaxController::Instance().IsRewardedVideoAvailable();
    watchAdButtonText->SetText(game.tokenPartsTimer ? FullCountdownText(LiftMiniGameNode::TokenTimerLeftTime().Span) : Localization::Get("Minigame/Watch"));
}

void LiftMiniGameStartWindow::OnStartButtonClicked() {
    // After BuyProduct the game isn't opened here; that is left to OnInAppPurchase.
    if (HasToken()) OpenMiniGameWindow();
    else if (const UniversalInapp* token = TokenProduct()) PurchasesManager::BuyProduct(*token);
}

// The token is in the wallet already.
void LiftMiniGameStartWindow::OnInAppPurchase(const InAppPurchaseEvent& event) {
    if (event.product->ProductId() == MiniGameConfig::Instance().inAppId && HasToken()) OpenMiniGameWindow();
}

void LiftMiniGameStartWindow::OpenMiniGameWindow() {
    // The new game has to exist before its window opens, because that window reads the tries at
    // its start to choose between a round and the final screen.
    LiftMiniGameNode::StartNewMiniGame();
    UIManager::ForceHideAll();
    UIManager::Show<LiftMiniGameWindow>();
}

void LiftMiniGameStartWindow::OnWatchAdButtonClicked() {
    MaxController& videos = MaxController::Instance();
    // Asked again here, since the answer may have changed after the last Update.
    if (videos.IsRewardedVideoAvailable()) videos.TryShowRewardedVideo("MiniGameTokenPart", Bind<&OnTokenPartVideoWatched>());
}
