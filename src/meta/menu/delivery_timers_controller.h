#pragma once

#include <optional>
#include <vector>

#include "engine/core/geometry.h"
#include "shared/hotel_upgrade_type.h"
#include "ui/timer_ui_element.h"

class Button;
class Text;
struct UpgradeSaveToken;

// One upgrade that is on its way, or has arrived and waits. It hangs where the hotel will be better for it, and a tap leads to
// it.
class DeliveryTimerUI : public TimerUIElement {
public:
    void SetUpgradeReference(const UpgradeSaveToken& upgrade);
    void ClearReference() { _upgradeType = HotelUpgradeType::None; }
    bool IsBusy() const { return _upgradeType != HotelUpgradeType::None; }
    const std::optional<Vec2>& Place() const { return _place; }  // in the hotel; none: in the row of labels

protected:
    void Wake() override;
    void SetText() override;

private:
    void FindPlace();
    void OnUpgradeButtonClick();

    Ref<Text> _timeLeftText;
    Ref<Button> _toUpgradeButton;
    HotelUpgradeType _upgradeType = HotelUpgradeType::None;
    int _upgradeNumber = 0;
    std::optional<Vec2> _place;

    DESCRIBE(DeliveryTimerUI, (TimerUIElement), (_timeLeftText, _toUpgradeButton))
};

// The deliveries to the current hotel: those that have arrived first, then the others by the time that is left.
class DeliveryTimersController : public Component {
protected:
    void Start() override;
    void LateUpdate() override;

private:
    void FillTimersForLocation();
    void AddNewDeliveryTimer(const UpgradeSaveToken& upgrade);

    Ref<SceneObject> objectToParentTimers;
    int maxTimers = 0;
    Ref<DeliveryTimerUI> _deliveryTimerPrototype;
    std::vector<Ref<DeliveryTimerUI>> _deliveryTimers;  // every label so far; free ones are hidden

    DESCRIBE(DeliveryTimersController, (Component), (objectToParentTimers, maxTimers, _deliveryTimerPrototype))
};
