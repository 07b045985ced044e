/*
 * Declares the shop window, which creates its tiles from prefabs when it starts and keeps them in
 * two lists, one for packs and one for bundles. A caller opens it and sets a scroll target; Start
 * reads the target, builds the content and subscribes the private handlers. Later scrolling,
 * shines, flights and the closing animation all work on those lists.
 */
#pragma once

#include <vector>

#include "engine/core/geometry.h"
#include "engine/motion/tween.h"
#include "framework/windows/base_window.h"
#include "shared/resource_type.h"

class BundleItem;
class CurrencyUIController;
class EventGoldUIController;
class GemsUIController;
class GoldUIController;
class GridLayoutGroup;
class RectTransform;
class ScrollView;
class ShopItem;
class ShopTile;
class SilverUIController;
class Text;
class WindowStateController;
struct InAppPurchaseEvent;
struct InGamePurchaseForAnimation;
struct WindowQueuedHideEvent;
struct WindowQueuedShowEvent;

// Sells bundles and packs for real money, and gold for gems. What was bought flies to its counter.
class ShopWindow : public BaseWindow {
public:
    // What the player came for. Set right after the window was opened.
    void SetScroll(ResourceType resource) { _scrollToResource = resource; }
    // Start reads both targets once, so setting one later moves nothing; ScrollTo is there for
    // that.
    void SetScrollToCenterByResourceType(ResourceType resource) { _scrollToCenterByResourceType = resource; }

    void ScrollTo(ResourceType resource, bool isToCenter);
    void ToRight();

    void Hide();
    // True from the first call of Hide, although the tiles are still shrinking then.
    bool IsLeaving() const override { return _isLeaving || BaseWindow::IsLeaving(); }

protected:
    void Start() override;

private:
    void SetShopItems();
    void ShowCounters();
    void OnScrolled(Vec2 position);
    // For the card with the right button the tile is null: it pops up without shine or idle
    // animation.
    void Place(SceneObject& cell, Vec2 position, int index, ShopTile* tile);
    void PlaceInColumn(SceneObject& cell, int index, ShopTile* tile);
    std::vector<ShopTile*> Tiles() const;
    void SetShine(bool isOn) const;

    void OnInAppSuccess(const InAppPurchaseEvent& event);
    void CheckMadeFirstPurchase(const InAppPurchaseEvent& event);
    void OnInGamePurchase(const InGamePurchaseForAnimation& event);
    void OnWindowQueuedShow(const WindowQueuedShowEvent& event);
    void OnWindowQueuedHide(const WindowQueuedHideEvent& event);

    Ref<WindowStateController> _stateController;
    Ref<ScrollView> _scrollRect;
    Ref<RectTransform> _scrollViewWidth, _scrollContentWidth;
    Ref<GridLayoutGroup> _layout;  // places nothing: it holds the measures of the content
    Ref<ShopItem> _shopItemPrefab;
    Ref<BundleItem> _bundleItemPrefab;
    Ref<SceneObject> _rightButtonPrefab;  // on its card
    Ref<RectTransform> _firstPurchaseLabel;
    Ref<Text> _firstPurchaseAnimateBonus;
    Ref<GoldUIController> goldUIController;
    Ref<SilverUIController> silverUIController;
    Ref<GemsUIController> gemsUIController;
    Ref<EventGoldUIController> eventGoldUIController;

    // Kept in the order of their cells from left to right, on which ScrollTo and Hide rely when
    // they count.
    std::vector<Ref<ShopItem>> _spawnedItems;
    std::vector<Ref<BundleItem>> _spawnedBundleItems;
    // Null when the content has no card for it, so it is checked outside OnScrolled.
    Ref<Button> _rightButton;
    // Filled by Place cell by cell, played once all cells are in, and killed by Hide.
    Sequence _appear;
    int _column = 0;  // of the last pack
    ResourceType _scrollToResource = ResourceType::Unknown, _scrollToCenterByResourceType = ResourceType::Unknown;
    bool _isLeaving = false;

    DESCRIBE(ShopWindow, (BaseWindow),
             (_scrollRect, _scrollViewWidth, _scrollContentWidth, _layout, _shopItemPrefab, _bundleItemPrefab, _rightButtonPrefab,
              _firstPurchaseLabel, _firstPurchaseAnimateBonus, goldUIController, silverUIController, gemsUIController, eventGoldUIController))
};
