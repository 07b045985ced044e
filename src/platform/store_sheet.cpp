#include "platform/store_sheet.h"

#include "engine/core/register.h"
#include "engine/core/templates.h"
#include "engine/core/text.h"
#include "engine/ui/button.h"
#include "engine/ui/input.h"
#include "engine/ui/text.h"
#include "platform/store.h"

REGISTER(StoreSheet);

void StoreSheet::Ask(const StoreProduct& product, Action<bool> answer) {
    SceneObject& object = Instantiate("ui/store_sheet");
    object.KeepOverScenes();
    auto* sheet = object.GetComponent<StoreSheet>();
    sheet->price->SetText(NumberText(product.price) + "<nbsp>" + product.currencyCode);
    sheet->confirm->Add(Bind<&StoreSheet::Answer>(sheet, true));
    sheet->cancel->Add(Bind<&StoreSheet::Answer>(sheet, false));
    sheet->_answer = std::move(answer);
}

void StoreSheet::Update() {
    if (Input::BackPressed()) Answer(false);
}

void StoreSheet::Answer(bool isConfirmed) {
    const Action<bool> answer = std::exchange(_answer, {});
    Object().Destroy();
    answer(isConfirmed);
}
