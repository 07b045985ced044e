/*
 * Builds the dialog from its template, shows the price and ties both buttons to Answer, which
 * closes the sheet and passes the choice on. The back key counts as a refusal.
 */
#include "platform/store_sheet.h"

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/ui/button.h"
#include "engine/ui/localization.h"
#include "engine/ui/text.h"
#include "platform/store.h"

REGISTER(StoreSheet);

void StoreSheet::Ask(const StoreProduct& product, Action<bool> answer) {
    auto* sheet = Instantiate("ui/store_sheet").GetComponent<StoreSheet>();
    sheet->price->SetText(Localization::Number(product.price) + "<nbsp>" + product.currencyCode);
    sheet->confirm->Add(Bind<&StoreSheet::Answer>(sheet, true));
    sheet->cancel->Add(Bind<&StoreSheet::Answer>(sheet, false));
    sheet->_answer = std::move(answer);
}

void StoreSheet::Answer(bool isConfirmed) {
    // Taken out of the sheet first, so that the call after Destroy needs nothing of it.
    const Action<bool> answer = std::exchange(_answer, {});
    Object().Destroy();
    answer(isConfirmed);
}
