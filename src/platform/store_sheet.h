#pragma once

#include "engine/core/callbacks.h"
#include "platform/phone_sheet.h"

class Button;
class Text;
struct StoreProduct;

// The phone's own dialog, in which a purchase is confirmed.
class StoreSheet : public PhoneSheet {
public:
    static void Ask(const StoreProduct& product, Action<bool> answer);

protected:
    void OnBack() override { Answer(false); }

private:
    void Answer(bool isConfirmed);

    Ref<Text> price;
    Ref<Button> confirm, cancel;
    Action<bool> _answer;

    DESCRIBE(StoreSheet, (PhoneSheet), (price, confirm, cancel))
};
