/*
 * Fills the tiles of the shop and reacts to their buy buttons. Init copies a config entry into
 * labels and icons. A tile for real money then goes through SellForMoney, and a press hands the
 * product to PurchasesManager; a pack paid with a game resource changes BalanceNode right here.
 * The bonus flag in BalanceNode decides whether gem amounts are shown doubled, and two methods
 * bring the tiles up to date once it is set.
 */
#include "meta/store/shop_tile.h"

#include "engine/base/random.h"
#include "engine/core/register.h"
#include "engine/core/text.h"
#include "engine/draw/picture.h"
#include "engine/motion/clip_player.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/purchase_events.h"
#include "framework/config/inapp_config.h"
#include "framework/config/resource_config.h"
#include "framework/levels/game_progress_stats.h"
#include "framework/session/game_session_mediator.h"
#include "meta/purchases_manager.h"
#include "profile/analytics_node.h"
#include "profile/balance_node.h"
#include "profile/game_events_node.h"
#include "services/analytics_manager.h"

REGISTER(ShopTile);
REGISTER(ShopItem);
REGISTER(BundleItem);

void ShopTile::SetShineState(bool isOn) { _shineEffect->SetActive(isOn); }

// Plays a random idle clip, waits for its end and then rests for 0.3 to 1 second. The upper bound
// 7 is exclusive, so the clips are Idle1 to Idle6. The wait also ends when the animation is gone,
// and the loop stops after that last pause.
Routine ShopTile::LineAnim() {
    while (_lineAnimation) {
        const float pause = Random::Range(0.3f, 1.f);
        _lineAnimation->Play("Idle" + std::to_string(Random::Range(1, 7)));
        co_await Until([this] { return !_lineAnimation || !_lineAnimation->IsPlaying(); });
        co_await RealSeconds(pause);
    }
}

void ShopTile::SellForMoney(const std::string& productId) {
    _productId = productId;
    Object().SetName(productId);
    _buyButton->SetOnly(Bind<&ShopTile::Buy>(this));
    ShowPrice();
    // The price shown so far may not be final, so ShowPrice runs again when the store reports that
    // it is ready.
    if (!PurchasesManager::IsInitialized()) EventsController::Subscribe<&ShopTile::OnStoreReady>(this);
}

void ShopTile::ShowPrice() {
    _buyButton->interactable = PurchasesManager::IsForSale(_productId);
    _priceLabel->SetText(PurchasesManager::GetPriceString(_productId));
}

void ShopTile::OnStoreReady(const PurchaseManagerReady&) { ShowPrice(); }

void ShopTile::Buy() {
    // For an id without a product the press does nothing.
    if (const IProduct* product = PurchasesManager::Get(_productId)) PurchasesManager::BuyProduct(*product);
}

void ShopItem::Init(const RealMoneyInapp& pack) {
    MainResource = pack.RewardResourceType;
    _rewardValue = static_cast<int>(pack.Reward);
    _itemIcon->sprite = pack.Icon;
    _priceIcon->Object().SetActive(false);
    // While the bonus is unclaimed, a pack of 100 gems shows 200, with 100 as the old amount. The
    // old label is filled in any case, because OnMadeFirstPurchase reads the plain amount back
    // from it.
    const bool isDoubled = MainResource == ResourceType::Gems && !BalanceNode::Data().IsClaimedGemMultiplyPurchase;
    _oldStats->SetActive(isDoubled);
    _oldRewardLabel->SetText(std::to_string(_rewardValue));
    ShowReward(isDoubled ? _rewardValue * 2 : _rewardValue);
    SellForMoney(pack.ShopId);
}

void ShopItem::Init(const GameResourceInapp& pack, float multiplier) {
    MainResource = pack.RewardResourceType;
    // The fraction is cut off: 25 * 1.5 gives 37. BuyForResource credits this same number, so the
    // tile shows what the player gets.
    _rewardValue = static_cast<int>(pack.Reward * multiplier);
    _itemIcon->sprite = pack.Icon;
    _priceIcon->sprite = ResourceConfigManager::GetSprite(pack.PriceResourceType);
    _priceIcon->Object().SetActive(true);
    _oldStats->SetActive(false);
    ShowReward(_rewardValue);
    _priceLabel->SetText(std::to_string(pack.Price));
    _buyButton->SetOnly(Bind<&ShopItem::BuyForResource>(this, pack));
}

void ShopItem::ShowReward(int amount) {
    _rewardLabel->SetText(std::to_string(amount));
    // Reads MainResource, which both Init methods therefore set before they call this. A resource
    // without a style leaves the background as it was.
    if (const auto style = _stylesBG.find(MainResource); style != _stylesBG.end()) _backImage->sprite = style->second;
    for (const Ref<Image>& icon : _rewardTypeIcon) {
        icon->sprite = ResourceConfigManager::GetSprite(MainResource);
        icon->Object().SetActive(MainResource != ResourceType::Tokens);
    }
}

void ShopItem::OnMadeFirstPurchase() {
    if (ProductId().empty() || MainResource != ResourceType::Gems) return;
    _oldStats->SetActive(false);
    _rewardLabel->SetText(_oldRewardLabel->GetText());
}

void ShopItem::BuyForResource(GameResourceInapp pack) {
    if (!BalanceNode::CanSpend(pack.Price, pack.PriceResourceType)) return;
    const BalanceDataContainer& wallet = BalanceNode::Data();
    if (pack.PriceResourceType == ResourceType::Gems)
        AnalyticsManager::SendEventGemsUsed(NumberText(pack.Reward) + " " + EnumName(pack.RewardResourceType), pack.Price);
    if (GameEventsNode::IsInsideEvent())
        AnalyticsManager::SendEventGetCurrency(ResourceType::EventGold, "Level gold",
                                               GameSessionMediator::GetCurrentSessionProgress().LocationTotalLevel, wallet.EventCoins, _rewardValue,
                                               "event", EnumName(GameEventsNode::LastGameEventData()->eventName));
    // The event report above reads EventCoins through a reference to the wallet, so it has to come
    // before these two changes to give the old balance.
    BalanceNode::RemoveResource(pack.Price, pack.PriceResourceType);
    BalanceNode::AddResource(_rewardValue, pack.RewardResourceType);
    AnalyticsNode::AddPurcasedResourseStat(_rewardValue, pack.RewardResourceType);
    // ShopWindow answers this by letting the reward fly from the tile.
    EventsController::Fire(InGamePurchaseForAnimation{&Object(), pack.RewardResourceType, _rewardValue});
}

void BundleItem::Init(const BundleInApp& bundle) {
    _rewardValue = bundle.Gems;
    _nameLabel->SetKey("ShopWindowTab/" + bundle.Name);
    _itemIcon->sprite = bundle.Icon;
    // A line with nothing to give is hidden, so a bundle lists just its real contents.
    const auto show = [](SceneObject& line, Text& label, int amount, const std::string& text) {
        line.SetActive(amount > 0);
        label.SetText(text);
    };
    const auto times = [](int amount) { return "x" + std::to_string(amount); };
    _gemObject->SetActive(bundle.Gems > 0);
    ShowGems();
    show(*_zavivUdivezObject, *_zavivUdivezLabel, bundle.ZavivUdivez, times(bundle.ZavivUdivez));
    show(*_candyObject, *_candyLabel, bundle.Candies, times(bundle.Candies));
    show(*_wandObject, *_wandLabel, bundle.Wand, times(bundle.Wand));
    show(*_infinityHeartObject, *_infinityHeartLabel, bundle.InfintyHearts, Localization::Format("LivesTab/HoursTime", bundle.InfintyHearts));
    _lastRow->SetActive(bundle.Wand > 0 || bundle.InfintyHearts > 0);
    _playerChoiceObject->SetActive(bundle.IsPlayerChoise);
    _bestOfferObject->SetActive(bundle.IsBestOffer);
    _bestOfferBack->SetActive(bundle.IsBestOffer);
    SellForMoney(bundle.ShopId);
}

void BundleItem::ShowGems() {
    // Starts from the plain amount each time, so it can be called again: 500 gems show as 1000
    // while the bonus is left, and as 500 afterwards.
    const bool isDoubled = !BalanceNode::Data().IsClaimedGemMultiplyPurchase;
    _gemLabel->SetText(std::to_string(isDoubled ? _rewardValue * 2 : _rewardValue));
}
