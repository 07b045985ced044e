/*
 * Fills the pages of the cheat menu and carries out their buttons. On waking, a page fills its
 * dropdowns and sets its switches and labels from the current state. The button methods then read
 * the fields and write to the profile nodes, or hand the work to a service. Changes that reach
 * deep, such as another level or a reset hotel, are followed by a fresh start of the game, so that
 * screens are built from the new data.
 */
#include "meta/cheats/cheats_pages.h"

#include <algorithm>
#include <cctype>
#include <optional>

#include "engine/base/application.h"
#include "engine/base/numbers.h"
#include "engine/core/enums.h"
#include "engine/core/register.h"
#include "engine/core/scenes.h"
#include "engine/core/text.h"
#include "engine/ui/button.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/purchase_events.h"
#include "framework/config/game_events_config.h"
#include "framework/config/passives_config.h"
#include "framework/config/pet_upgrade_base.h"
#include "framework/config/pets_config.h"
#include "framework/config/service_configs.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/levels/level_config_manager.h"
#include "framework/services/highlight_controller.h"
#include "framework/services/push_notifications_manager.h"
#include "framework/session/level_run.h"
#include "framework/time/time_helper.h"
#include "framework/windows/ui_manager.h"
#include "meta/cheats/cheats_utils.h"
#include "meta/offers/offer_base.h"
#include "meta/special_offers_mediator.h"
#include "meta/store/products.h"
#include "platform/ad_service.h"
#include "platform/debug_console.h"
#include "profile/ads_node.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/boosters_node.h"
#include "profile/game_events_node.h"
#include "profile/immortality_node.h"
#include "profile/lift_mini_game_node.h"
#include "profile/passives_node.h"
#include "profile/pets_node.h"
#include "profile/progress_node.h"
#include "profile/settings_node.h"
#include "profile/upgrades_node.h"
#include "services/max_controller.h"
#include "services/version_control_manager.h"
#include "splittests/behaviors_manager.h"
#include "splittests/tests_manager.h"
#include "splittests/tests_selector.h"

REGISTER(WalletCheats);
REGISTER(LevelCheats);
REGISTER(EventCheats);
REGISTER(GameCheats);

namespace {

// Half an hour.
constexpr int ImmortalSeconds = 1800;

// Empty when the text gives no number. Some callers then go on with 0, others do nothing.
std::optional<int> NumberIn(const InputField& field) { return NumberFrom<int>(field.GetText()); }

// Fills a dropdown with the names of an enum's values. Negative values are left out, so a position
// in the list needn't equal the value behind it.
template <class E>
void Offer(Dropdown& choice) {
    std::vector<std::string> names;
    for (const E value : EnumValues<E>())
        if (static_cast<int>(value) >= 0) names.push_back(EnumName(value));
    choice.SetOptions(std::move(names));
}

// Goes from the position to the name and from there to the value, which stays right where Offer
// has skipped values. The dropdown must have been filled by Offer for the same enum, and something
// must be chosen, since at() throws for a position outside the list.
template <class E>
E Chosen(const Dropdown& choice) { return *ParseEnum<E>(choice.Options().at(static_cast<std::size_t>(choice.Value()))); }

// A switch for a setting, which it shows as it stands.
void Connect(Toggle& toggle, bool isOn, void (*set)(bool)) {
    // The state is set silently and before the listener is added, so merely showing a setting
    // doesn't write it back.
    toggle.SetOnSilently(isOn);
    toggle.onValueChanged.Add(Bind(&toggle, [set](bool on) { set(on); }));
}

// The game begins anew with the changed profile; on its first screen, as if Play had been pressed.
void BeginAnew() {
    if (Scenes::ActiveName() != "GameStart") return Scenes::Load("StartScreen");
    UIManager::ForceHideAll();
    AdsNode::regionChecked = true;
    SettingsNode::gameInitializationStarted = true;
    TestsManager* tests = TestsManager::Instance();
    // The version check waits for the behaviors, so it is added before InitBehaviors starts them;
    // added later, it could miss the signal.
    tests->onBehaviorsManagerInit.Add(Bind(tests, [] { VersionControlManager::Instance()->CheckVersionUpdate(true); }));
    tests->InitBehaviors();
}

}  // namespace

// What the player has

void WalletCheats::Wake() {
    Offer<ResourceType>(*_resourceDropdown);
    Offer<BoosterType>(*_boosterDropdown);
    // Two digits side by side, first the R group and then the M group: groups 1 and 2 show as
    // "12". SetRFMButton reads them in the same order.
    _rfmInput->SetText(std::to_string(static_cast<int>(AnalyticsNode::GetRGroup())) + std::to_string(static_cast<int>(AnalyticsNode::GetMGroup())));
    ShowMiniGamesPlayed();
}

void WalletCheats::OnAddResourceButtonClick() { BalanceNode::AddResource(NumberIn(*_resourceInput).value_or(0), Chosen<ResourceType>(*_resourceDropdown)); }

void WalletCheats::OnSetResourceButtonClick() {
    const ResourceType type = Chosen<ResourceType>(*_resourceDropdown);
    // Text that is no number counts as 0 here, so it empties the balance. OnSetBoosterButtonClick
    // leaves the count alone in that case.
    const int amount = NumberIn(*_resourceInput).value_or(0);
    // Only gems and gold are written. For another type, the call below adds 0 and the amount stays
    // as it was.
    if (type == ResourceType::Gems) BalanceNode::Data().Gems = amount;
    if (type == ResourceType::Gold) BalanceNode::Data().Coins = amount;
    BalanceNode::AddResource(0, type);  // tells the screens, and saves
}

void WalletCheats::OnAddBoosterButtonClick() { BoostersNode::AddBooster(Chosen<BoosterType>(*_boosterDropdown), NumberIn(*_boosterInput).value_or(0), 0); }

void WalletCheats::OnSetBoosterButtonClick() {
    const std::optional<int> amount = NumberIn(*_boosterInput);
    if (!amount) return;
    const BoosterType type = Chosen<BoosterType>(*_boosterDropdown);
    // A negative amount becomes 0: -5 leaves the player with none.
    BoostersNode::FindBoosterState(type).Count = std::max(0, *amount);
    // Adding 0 keeps the count just written, but sends the change through the same call as a real
    // gain.
    BoostersNode::AddBooster(type, 0, 0);
}

void WalletCheats::AddImmortal() {
    // Ordinary immortality and that of the events are kept apart, so both are given here and both
    // are taken away in RemoveImmortal.
    ImmortalityNode::BecomeImmortal(ImmortalSeconds);
    ImmortalityNode::EventBecomeImmortal(ImmortalSeconds);
}

void WalletCheats::RemoveImmortal() {
    ImmortalityNode::RemoveImmortal();
    ImmortalityNode::RemoveEventImmortal();
}

void WalletCheats::UnlockAllPets() {
    for (const Ref<PetUpgradeBase>& pet : PetsConfigManager::Main().PetsConfigList) PetsNode::UnlockPet(pet->petType);
}

void WalletCheats::UnlockAllPassives() {
    for (const auto& passive : PassivesConfigManager::Main().Passives) PassivesNode::UnlockPassive(passive.PassiveType);
}

// All that hear of purchases look anew; nothing is granted.
void WalletCheats::SetRFMButton() {
    const std::string& groups = _rfmInput->GetText();
    // Anything that doesn't begin with two digits is turned down before a value changes; what
    // follows them is ignored, so "12x" works like "12". The cast is needed because isdigit isn't
    // defined for negative char values.
    if (groups.size() < 2 || !std::isdigit(static_cast<unsigned char>(groups[0])) || !std::isdigit(static_cast<unsigned char>(groups[1]))) return;
    AnalyticsDataContainer& data = AnalyticsNode::Data();
    // 0 puts the last purchase four days back and 1 puts it at this moment. Other digits leave the
    // time as it is.
    if (groups[0] == '0') data.LastPurchaseTime = TimeHelper::Now() - TimeSpan::FromDays(4);
    if (groups[0] == '1') data.LastPurchaseTime = TimeHelper::Now();
    constexpr float Spent[] = {0, 25, 55};  // dollars
    // The digit is turned into an index: '2' - '0' is 2, which gives 55. The check keeps the index
    // inside the table, and digits above 2 leave the sum alone. So "21" changes just the sum, to
    // 25.
    if (groups[1] <= '2') data.AllPurchasesValue = Spent[groups[1] - '0'];
    AnalyticsNode::Save();
    // The event needs a product to point to, so it gets one with an amount of 0. It is a local
    // that ends with this method, so listeners mustn't keep the pointer. The data is written
    // before the event is fired, so they already find the new values.
    InappResource nothing("gems_prod_1", 0, ResourceType::Gems);
    EventsController::Fire(InAppPurchaseEvent{&nothing});
}

void WalletCheats::EnableAllOffers() {
    // Offers are started straight away, with no look at their conditions here.
    for (const auto& offer : SpecialOffersMediator::GetSubscribedOffers()) offer->StartOffer();
}

void WalletCheats::SetMiniGamesPlayed() {
    if (const std::optional<int> count = NumberIn(*_miniGameInput)) LiftMiniGameNode::SetMiniGamesPlayed(*count);
    // Shown from the saved data and not from the field, so after a wrong entry the label still
    // tells the true count.
    ShowMiniGamesPlayed();
}

void WalletCheats::ShowMiniGamesPlayed() { _miniGamesCounter->SetText(std::to_string(LiftMiniGameNode::Data().totalGamesPlayed)); }

// Where the player is

void LevelCheats::Wake() {
    Offer<HotelName>(*_hotelDropdown);
    Offer<LevelDifficulty>(*_difficultyDropdown);
    // This toggle only reports whether a level is loaded; the player can't switch it.
    _loadedLevelIndicator->interactable = false;
    _loadedLevelIndicator->SetOn(LevelRun::IsLoaded());
    Connect(*_autowinToggle, SettingsNode::Autowin(), SettingsNode::SetAutowin);
    Connect(*_skipDelivery, SettingsNode::SkipDelivery(), SettingsNode::SetSkipDelivery);
    Connect(*_highlightTapAreaToggle, HighlightController::Enabled(), HighlightController::SetEnabled);
}

void LevelCheats::SetLevelButton() {
    const std::optional<int> level = NumberIn(*_levelInput);
    if (!level) return;
    // The profile is changed first, because BeginAnew starts the game from it.
    CheatsUtils::SetLevel(Chosen<HotelName>(*_hotelDropdown), Chosen<LevelDifficulty>(*_difficultyDropdown), *level);
    BeginAnew();
}

// Upgrades that are gone are made anew when the hotel opens.
void LevelCheats::ResetHotel() {
    const HotelName hotel = Chosen<HotelName>(*_hotelDropdown);
    const LocationSettings* settings = LevelConfigManager::Instance()->GetLocationInfoByName(hotel);
    LocationsDataContainer* record = ProgressNode::GetLocationDataByName(hotel);
    // Both the settings and the saved record are needed, and this is checked before anything is
    // overwritten.
    if (!settings || !record) return;
    *record = ProgressNode::CreateNewLocationData(*settings);
    // The progress of the selected hotel is also held in gameProgressStats. Without this copy, the
    // old progress would live on there after the reset.
    if (ProgressNode::CurrentSelectedLocation() == hotel) ProgressNode::Data().gameProgressStats = record->LocationProgress;
    if (_clearHotelUpgradesToggle->IsOn()) {
        // Drops the saved upgrades of this hotel and keeps those of the others.
        std::erase_if(UpgradesNode::Data().UpgradesData, [hotel](const HotelUpgradesSaveToken& upgrades) { return upgrades.HotelName == hotel; });
        UpgradesNode::Save();
    }
    // Runs after the record and the upgrades have been reset, and before the start screen loads.
    CheatsUtils::UpdateCountersInfo();
    Scenes::Load("StartScreen");
}

void LevelCheats::ResetTutorials() {
    ProgressNode::Data().TutorialEvents.clear();
    ProgressNode::Save();
}

// Live events, news and videos

void EventCheats::Wake() {
    Offer<GameEventName>(*_eventNameDropdown);
    Offer<EventState>(*_eventStateDropdown);
    Connect(*_skipAds, SettingsNode::SkipAds(), SettingsNode::SetSkipAds);
}

void EventCheats::SetGameEventState() {
    GameEventsNode::SetGameEventStateWithCheats(Chosen<GameEventName>(*_eventNameDropdown), Chosen<EventState>(*_eventStateDropdown));
}

void EventCheats::SetGameEventProgress() {
    const std::optional<int> wanted = NumberIn(*_eventLevelInput);
    if (!wanted) return;
    CheatsUtils::SetEventProgress(Chosen<GameEventName>(*_eventNameDropdown), *wanted);
    // Inside an event the way out is the return to the main location; elsewhere the start screen
    // is loaded anew. A field without a number changes nothing and loads nothing.
    if (GameEventsNode::IsInsideEvent()) GameEventsNode::ReturnToMainLocation();
    else Scenes::Load("StartScreen");
}

void EventCheats::TestNotification() {
    // Does nothing when the open scenes hold no notifications manager.
    if (const auto* notifications = Scenes::FindFirst<PushNotificationsManager>()) notifications->TestNotification();
}

void EventCheats::OnMaxButtonClicked() { AdService::ShowDebugger(); }
void EventCheats::ShowRewarded() { MaxController::Instance().TryShowRewardedVideo("SecondsChance", nullptr); }

// The game itself

void GameCheats::Wake() {
    _versionLabel->SetText(Application::Version());
    Connect(*_enableLogsToggle, SettingsNode::FileLogsOn(), SettingsNode::SetFileLogsOn);
    Connect(*_disableAnticheat, SettingsNode::TimeRewind(), SettingsNode::SetTimeRewind);
    Connect(*_consoleToggle, DebugConsole::IsShown(), DebugConsole::SetShown);
    // This setting has no setter of its own, so a lambda writes the field. It must capture
    // nothing, or it couldn't be passed as the plain function pointer that Connect takes. The
    // change goes into the loaded config and isn't saved here.
    Connect(*_adjustSandboxToggle, AnalyticsConfigManager::Main().AdjustSetting.sandboxEnvironment,
            [](bool on) { AnalyticsConfigManager::Main().AdjustSetting.sandboxEnvironment = on; });
    std::string tests;
    // One line for each active test, with its name and the variant that the player has.
    for (const IGameBehavior* test : BehaviorsManager::GetActiveTests()) tests += test->Name + " : " + test->Variant() + "\n";
    _testsLabel->SetText(tests);
}

// The selector opens beside the cheat window, under the same parent. The page must therefore sit
// inside a BaseWindow that has a parent.
void GameCheats::ShowTestsWindow() { UIManager::Show<TestsSelector>(Object().GetComponentInParents<BaseWindow>()->Object().Parent()->Rect()); }
