/*
 * Builds the shop window, scrolls it to what the player came for, and reacts to purchases until it
 * closes. Start calls SetShopItems, which lays out bundles, then packs for real money, then packs
 * for game resources, with one running cell index that sets both position and the delay of the
 * pop-up. Afterwards the window lives on events: purchases start money flights and may end the gem
 * bonus on the tiles, and window events switch the shines. Hide plays the tiles out and then hides
 * the window through its state controller.
 */
#include "meta/store/shop_window.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/ui/button.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "events/events_controller.h"
#include "events/records/purchase_events.h"
#include "events/records/window_events.h"
#include "framework/config/inapp_config.h"
#include "framework/levels/level_config_manager.h"
#include "framework/windows/window_state_controller.h"
#include "meta/menu/currency_counters.h"
#include "meta/menu/menu_ui_controller.h"
#include "meta/product.h"
#include "meta/store/shop_tile.h"
#include "profile/balance_node.h"
#include "profile/game_events_node.h"
#include "profile/progress_node.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"
#include "ui/hud/gold_pool.h"
#include "ui/money_flights.h"

REGISTER(ShopWindow);

namespace {

// Cells are counted from the left, two to a column: an upper and a lower one. A bundle is as high as both, and counts once.
constexpr int RightButtonCell = 5;
// The third bundle, index 2, stands at 2 * 560 + 460 = 1580.
constexpr float BundleLeft = 460, BundleDistance = 560, BundleHeight = -714;
constexpr float ColumnLeft = 540, ColumnDistance = 540, UpperRow = -425, LowerRow = -1000;

constexpr float ScrollDelay = 0.3f, ScrollTime = 0.4f, CloseTime = 0.25f, FlightTime = 2;  // seconds
constexpr float ScrollMargin = 60;                                         // left of the tile that the player came for

bool IsSoldHere(const RealMoneyInapp& pack) {
    // These two product types get no tile of their own in this window.
    if (pack.InappType == InappType::Universal || pack.InappType == InappType::MoneyBox) return false;
    if (pack.RewardResourceType != ResourceType::Tokens) return true;
    // Without this behavior, or when it doesn't offer the mini game, token packs are left out.
    const auto* test = BehaviorsManager::GetBehavior<LiftMiniGameBehavior>();
    return test && test->IsMiniGameOffered();
}

bool IsSoldHere(const GameResourceInapp& pack) {
    switch (pack.RewardResourceType) {
        case ResourceType::EventGold:
            return GameEventsNode::IsInsideEvent();
        case ResourceType::Silver:
            return ProgressNode::CurrentDifficultyOnLocation() != LevelDifficulty::Starting;
        default:
            return true;
    }
}

}  // namespace

void ShopWindow::Start() {
    // Fetched before the subscriptions below, because the handlers for window events compare
    // against it.
    _stateController = GetComponent<WindowStateController>();
    closeButton->SetOnly(Bind<&ShopWindow::Hide>(this));
    const bool isGemBonusLeft = !BalanceNode::Data().IsClaimedGemMultiplyPurchase;
    _firstPurchaseLabel->Object().SetActive(isGemBonusLeft);
    if (isGemBonusLeft) Tween::Punch(&_firstPurchaseAnimateBonus->Object(), {0.5f, 0.5f}, 0.7f).Endless().Play();
    SetShopItems();
    ShowCounters();

    // SetScroll wins over SetScrollToCenterByResourceType; the second counts only while the first
    // is Unknown. With both Unknown the window stays at its start.
    const bool isToCenter = _scrollToResource == ResourceType::Unknown;
    const ResourceType wanted = isToCenter ? _scrollToCenterByResourceType : _scrollToResource;
    if (wanted != ResourceType::Unknown)
        Sequence().AppendInterval(ScrollDelay).AppendCall(Bind<&ShopWindow::ScrollTo>(this, wanted, isToCenter)).Play();

    EventsController::Subscribe<&ShopWindow::OnInAppSuccess>(this);
    // With the bonus already claimed there is nothing on the tiles to correct later.
    if (isGemBonusLeft) EventsController::Subscribe<&ShopWindow::CheckMadeFirstPurchase>(this);
    EventsController::Subscribe<&ShopWindow::OnInGamePurchase>(this);
    EventsController::Subscribe<&ShopWindow::OnWindowQueuedShow>(this);
    EventsController::Subscribe<&ShopWindow::OnWindowQueuedHide>(this);
}

void ShopWindow::SetShopItems() {
    const InappConfig& table = InappConfigManager::Main();
    const bool isInEvent = GameEventsNode::IsInsideEvent();
    SceneObject* content = &_scrollContentWidth->Object();
    int index = 0;

    // During an event no bundles are sold, so the packs begin at cell 0 and the label gets new
    // left and right offsets; its vertical ones stay.
    if (isInEvent) {
        _firstPurchaseLabel->SetOffsets({-1250, _firstPurchaseLabel->OffsetMin().y}, {0, _firstPurchaseLabel->OffsetMax().y});
    } else {
        for (const BundleInApp& bundle : table.Bundles) {
            BundleItem& tile = Instantiate(*_bundleItemPrefab, content);
            tile.Init(bundle);
            // Has to be set before Place, which binds the present value into the pop-up sequence.
            tile.withShineEffect = true;
            _spawnedBundleItems.push_back(&tile);
            Place(tile.Object(), {static_cast<float>(index) * BundleDistance + BundleLeft, BundleHeight}, index, &tile);
            index++;
        }
    }
    // The column of the last bundle, or -1 without bundles; the next upper cell moves on from
    // there. The number of bundles has to be even: after an odd one the first pack would land in
    // the lower cell of the last bundle's column.
    _column = index - 1;

    // Shared by both kinds of packs: the extra arguments go on to Init, which is how resource
    // packs get their multiplier.
    const auto addPack = [&](const auto& pack, bool isShining, auto... more) {
        ShopItem& tile = Instantiate(*_shopItemPrefab, content);
        tile.Init(pack, more...);
        tile.withShineEffect = isShining;
        _spawnedItems.push_back(&tile);
        PlaceInColumn(tile.Object(), index++, &tile);
    };
    for (const RealMoneyInapp& pack : table.RealInApps) {
        if (!IsSoldHere(pack)) continue;
        // The card with the button takes cell 5 ahead of the pack that would have stood there, and
        // that pack moves to cell 6. In an event, or with too few packs, no card is made and
        // _rightButton stays null.
        if (index == RightButtonCell && !isInEvent) {
            SceneObject& card = Instantiate(*_rightButtonPrefab, content);
            _rightButton = card.GetComponentInChildren<Button>(true);
            _rightButton->Add(Bind<&ShopWindow::ToRight>(this));
            // Registered together with the button, so OnScrolled can use _rightButton without a
            // check.
            _scrollRect->onValueChanged.Add(Bind<&ShopWindow::OnScrolled>(this));
            PlaceInColumn(card, index++, nullptr);
        }
        addPack(pack, pack.RewardResourceType == ResourceType::Gems);
    }
    const LocationSettings* location = LevelConfigManager::Instance()->GetLocationInfoByName(ProgressNode::GetLastOpenedLocation());
    // Without settings for the location the rewards stay as configured.
    const float softMultiplier = location ? location->LocationSoftMultiplier : 1;
    for (const GameResourceInapp& pack : table.ResourceInApps)
        if (IsSoldHere(pack)) addPack(pack, false, softMultiplier);
    _appear.Play();

    // Two cells share a column, so 10 cells count as 5 spacings and 5 cell widths.
    const float cells = static_cast<float>(index / 2) * _layout->spacing.x + _layout->cellSize.x * static_cast<float>(index) * 0.5f;
    const float width = cells + _layout->padding.left + _layout->padding.right;
    _scrollContentWidth->SetSize({width, _scrollContentWidth->Height()});
    // Asked after the content got its new width, on which scrolling depends.
    if (_rightButton) _rightButton->interactable = _scrollRect->CanScroll();
    // What a wide screen shows without scrolling stands in its middle.
    const float room = _scrollViewWidth->Width() - width * content->LocalScale().x;
    // A view of 2000 and a scaled content of 1500 leave 500, so the content starts at 250. A wider
    // content gives a negative room and starts at 0.
    _scrollContentWidth->SetAnchoredPosition({std::max(room / 2, 0.f), _scrollContentWidth->AnchoredPosition().y});
}

// Depends on calls in rising index order, since an even index opens a new column and the odd one
// after it reuses that. With _column at 1, index 2 goes to column 2, x = 2 * 540 + 540 = 1620, in
// the upper row, and index 3 right below it.
void ShopWindow::PlaceInColumn(SceneObject& cell, int index, ShopTile* tile) {
    const bool isUpper = index % 2 == 0;
    if (isUpper) _column++;
    Place(cell, {static_cast<float>(_column) * ColumnDistance + ColumnLeft, isUpper ? UpperRow : LowerRow}, index, tile);
}

// Cells pop up one column after the other.
void ShopWindow::Place(SceneObject& cell, Vec2 position, int index, ShopTile* tile) {
    // Anchored to the top left corner of the content, which is why the rows have negative heights.
    cell.Rect()->SetAnchors({0, 1}, {0, 1});
    cell.Rect()->SetAnchoredPosition(position);
    cell.SetLocalScale({0, 0});
    cell.SetActive(true);
    Sequence appear;
    appear.Append(Tween::Scale(&cell, 1, 0.12f));
    if (tile) appear.AppendCall(Bind<&ShopTile::SetShineState>(tile, tile->withShineEffect));
    appear.Append(Tween::Punch(&cell, {0.1f, 0.1f}, 0.05f));
    // The integer division gives both cells of a column the same start: cells 4 and 5 pop up after
    // 0.2 seconds.
    _appear.Insert(static_cast<float>(index / 2) * 0.1f, appear);
    if (tile) tile->RunAnimation();
}

// Those of the menu lie behind the shop, or aren't there.
void ShopWindow::ShowCounters() {
    // Only a counter that is shown gets initialized.
    const auto show = [](CurrencyUIController& counter, bool isShown) {
        counter.Object().SetActive(isShown);
        if (isShown) counter.Init();
    };
    const bool isInEvent = GameEventsNode::IsInsideEvent();
    show(*gemsUIController, true);
    show(*goldUIController, !isInEvent);
    show(*eventGoldUIController, isInEvent);
    show(*silverUIController, !isInEvent && ProgressNode::CurrentDifficultyOnLocation() != LevelDifficulty::Starting);
}

void ShopWindow::ScrollTo(ResourceType resource, bool isToCenter) {
    if (!_scrollRect->CanScroll()) return;
    // For the centre a tile further in is taken: with 8 packs, 2 matches are skipped and the third
    // is the target. If there are fewer matches, nothing scrolls.
    std::size_t toSkip = isToCenter ? _spawnedItems.size() / 4 : 0;
    // The count drops only on a match, as the resource is compared first. It is captured by
    // reference, so copies of the predicate inside find_if share it.
    const auto isWanted = [&](const Ref<ShopItem>& tile) { return tile->MainResource == resource && toSkip-- == 0; };
    const auto found = std::ranges::find_if(_spawnedItems, isWanted);
    if (found == _spawnedItems.end()) return;

    const RectTransform& tile = *(*found)->Object().Rect();
    const float scale = _scrollContentWidth->Object().LocalScale().x, view = _scrollViewWidth->Width();
    const float place = isToCenter ? view / 2 : ScrollMargin + tile.Width() * scale / 2;
    // The content's position when its right end is in view. It has to be below zero for the clamp
    // and the division further down, which is why a content that can't scroll was turned away
    // above.
    const float rightEnd = view - _scrollContentWidth->Width() * scale;
    const float x = std::clamp(place - tile.AnchoredPosition().x * scale, rightEnd, 0.f);
    const auto scroll = [this](float position) { _scrollRect->SetHorizontalPosition(position); };
    // Turns the position into a share from 0 to 1. With a view of 2000, a content of 5000 and
    // scale 1, rightEnd is -3000; a tile at 2500 to be centred gives x = 1000 - 2500 = -1500, so
    // 0.5.
    Tween::Value(this, [this] { return _scrollRect->HorizontalPosition(); }, scroll, x / rightEnd, ScrollTime).Play();
}

void ShopWindow::ToRight() { _scrollRect->SetHorizontalPosition(1); }

// At the right end there is nowhere to go.
void ShopWindow::OnScrolled(Vec2 position) {
    constexpr float End = 0.99f;
    // The last hundredth already counts as the end, so 0.995 disables the button.
    _rightButton->interactable = position.x < End;
}

void ShopWindow::OnInAppSuccess(const InAppPurchaseEvent& event) {
    const std::string id = event.product->ProductId();
    for (const ShopTile* tile : Tiles()) {
        // Tiles sold for a game resource have an empty id and are passed over. The first tile that
        // matches starts the flight; a product without a tile here starts none.
        if (tile->ProductId() != id) continue;
        return MoneyFlights::FlyFrom(tile->MainResource, tile->Object().Position(), {.time = FlightTime});
    }
}

// Gold for real money leaves the bonus on the first gems as it is.
void ShopWindow::CheckMadeFirstPurchase(const InAppPurchaseEvent&) {
    // While the flag is unset the subscription stays, and the next purchase is checked again. Once
    // it is set, the tiles are corrected a single time.
    if (!BalanceNode::Data().IsClaimedGemMultiplyPurchase) return;
    EventsController::Unsubscribe<&ShopWindow::CheckMadeFirstPurchase>(this);
    _firstPurchaseLabel->Object().SetActive(false);
    for (const Ref<ShopItem>& tile : _spawnedItems) tile->OnMadeFirstPurchase();
    // ShowGems reads the flag anew, so it has to be set by now.
    for (const Ref<BundleItem>& tile : _spawnedBundleItems) tile->ShowGems();
}

void ShopWindow::OnInGamePurchase(const InGamePurchaseForAnimation& event) {
    MoneyFlights::FlyFrom(event.Resource, event.ShopItemPos->Position(), {.time = FlightTime});
}

// Shines would show through a window that lies over the shop.
void ShopWindow::OnWindowQueuedShow(const WindowQueuedShowEvent& event) {
    // Only this window's own state counts; events about other windows are ignored.
    if (event.windowState == _stateController) SetShine(true);
}
void ShopWindow::OnWindowQueuedHide(const WindowQueuedHideEvent& event) {
    if (event.windowState == _stateController) SetShine(false);
}
void ShopWindow::SetShine(bool isOn) const {
    for (ShopTile* tile : Tiles())
        if (tile->withShineEffect) tile->SetShineState(isOn);
}

// Builds a new list on each call, packs before bundles. The card with the right button is no tile
// and isn't in it.
std::vector<ShopTile*> ShopWindow::Tiles() const {
    std::vector<ShopTile*> tiles(_spawnedItems.begin(), _spawnedItems.end());
    tiles.insert(tiles.end(), _spawnedBundleItems.begin(), _spawnedBundleItems.end());
    return tiles;
}

// The tiles shrink from the right to the left; then the window goes.
void ShopWindow::Hide() {
    // A second call, such as another press on the close button, must not start the sequence again.
    if (std::exchange(_isLeaving, true)) return;
    _stateController->SetControlState(false);
    // Otherwise cells still popping up would be scaled by two tweens at once.
    _appear.Kill();
    const int packs = static_cast<int>(_spawnedItems.size());
    Sequence leave;
    const auto shrink = [&](SceneObject& cell, int columnsLater) {
        // Takes a distance in cells and halves it to columns, 0.05 seconds each. With 2 bundles
        // and 10 packs the first bundle gets 9, so it waits 4 * 0.05 = 0.2 seconds; the last pack
        // gets 10 - 13, which max raises to 0.
        leave.Insert(static_cast<float>(std::max(columnsLater / 2, 0)) * 0.05f, Tween::Scale(&cell, 0, CloseTime));
    };

    SetShine(false);
    int cell = 0;
    for (const Ref<BundleItem>& tile : _spawnedBundleItems) shrink(tile->Object(), packs - 1 - cell++);
    cell++;
    for (const Ref<ShopItem>& tile : _spawnedItems) {
        if (cell == RightButtonCell && _rightButton) {
            // A press during the shrinking must not scroll any more.
            _rightButton->RemoveAll();
            // The button was found among the children of its card, so its parent is scaled to take
            // the whole card away. The card uses up a cell of the count as well.
            shrink(*_rightButton->Object().Parent(), packs - cell++);
        }
        shrink(tile->Object(), packs - cell++);
    }
    // Appended after the inserted tweens, so the window is hidden when the last tile has shrunk.
    leave.AppendCall(Bind<&WindowStateController::ForcedHide>(_stateController.Get()));
    leave.Play();
    // Goes out at once, while the tiles are still shrinking.
    EventsController::Fire(ShopWindowClosed{});
}
