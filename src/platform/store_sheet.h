#pragma once

#include "engine/core/callbacks.h"
#include "engine/core/component.h"

class Button;
class Text;
struct StoreProduct;

// The phone's own dialog, in which a purchase is confirmed. It lies over everything that the game shows.
class StoreSheet : public Component {
public:
    static void Ask(const StoreProduct& product, Action<bool> answer);

protected:
    void Update() override;

private:
    void Answer(bool isConfirmed);

    Ref<Text> price;
    Ref<Button> confirm, cancel;
    Action<bool> _answer;

    DESCRIBE(StoreSheet, (Component), (price, confirm, cancel))
};
