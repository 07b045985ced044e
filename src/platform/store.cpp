#include "platform/store.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/base/application.h"
#include "engine/base/files.h"
#include "engine/core/frame.h"
#include "engine/core/register.h"
#include "platform/stand_in.h"
#include "platform/store_sheet.h"

namespace {

constexpr double Patience = 60;  // seconds until a purchase counts as unanswered

const StandIn standIn("store");

struct StorePrices {
    std::string currency;
    std::map<std::string, double> prices;  // by product

    DESCRIBE(StorePrices, (), (currency, prices))
};
REGISTER(StorePrices);

std::vector<StoreProduct> products;
Ref<StoreListener> listener;

[[maybe_unused]] const bool resets = Frame::OnReset([] {
    products.clear();
    listener = nullptr;
});

// The pointer holds only until the list grows or is cleared, so what waits for an answer keeps the
// id and looks the product up again.
StoreProduct* FindProduct(const std::string& id) {
    const auto found = std::ranges::find(products, id, &StoreProduct::id);
    return found == products.end() ? nullptr : &*found;
}

// The store remembers what was paid, by product, until it is handed over.
std::string PaidKey(const std::string& id) { return "StandInStorePaid_" + id; }

// The count is in the stored settings and so goes on in later runs: if it stands at 4, the next id
// is the device's with "-5" behind it.
std::string NewTransaction() {
    constexpr const char* CountKey = "StandInStorePurchases";
    StoredSettings::SetInt(CountKey, StoredSettings::GetInt(CountKey) + 1);
    return Application::DeviceId() + "-" + std::to_string(StoredSettings::GetInt(CountKey));
}

void Forget(StoreProduct& product) {
    product.transactionId.clear();
    StoredSettings::Delete(PaidKey(product.id));
}

void Deliver(const std::string& id) {
    StoreProduct& product = *FindProduct(id);
    const StoreProduct paid = product;
    // If the listener returns Pending, or there is none, the transaction stays, and CanBuy refuses
    // the product until it is handed over.
    if (listener && listener->ProcessPurchase(paid) == PurchaseResult::Complete) Forget(product);
}

void Open(const std::vector<Store::Offered>& offered) {
    const auto known = FromJson<StorePrices>(ParseJson(*Resources::ReadText("store/prices", ".json"), "store/prices"), "store/prices");
    for (const Store::Offered& one : offered) {
        // A product without a price isn't offered. One that is already listed isn't added again,
        // so a second Initialize makes no duplicates.
        const auto price = known.prices.find(one.id);
        if (price != known.prices.end() && !FindProduct(one.id))
            products.push_back({one.id, one.type, price->second, known.currency, StoredSettings::GetString(PaidKey(one.id))});
    }
    // The listener hears that the store is ready before old purchases arrive. The loop walks over
    // a copy, so it doesn't depend on what the listener does to the list.
    listener->OnInitialized();
    for (const StoreProduct& product : std::vector(products))
        if (product.IsPaid()) Deliver(product.id);
}

void Pay(const std::string& id) {
    StoreProduct& product = *FindProduct(id);
    product.transactionId = NewTransaction();
    // Stored before the answer is awaited: if the game ends in between, the next start finds the
    // payment.
    StoredSettings::SetString(PaidKey(id), product.transactionId);
    standIn.Answer(Patience, [id](StandIn::Outcome outcome) {
        if (outcome == StandIn::Outcome::Ok) {
            Deliver(id);
            return;
        }
        // Without an answer the money may be gone: what was bought comes at the next start.
        const bool isDeclined = outcome == StandIn::Outcome::Failed;
        // Forgotten before the listener is told, so that it already sees the product as unpaid and
        // CanBuy allows another try. After NoAnswer the product stays paid.
        if (isDeclined) Forget(*FindProduct(id));
        if (listener) listener->OnPurchaseFailed(*FindProduct(id), isDeclined ? PurchaseFailure::PaymentDeclined : PurchaseFailure::NoAnswer);
    });
}

void OnSheetClosed(const std::string& id, bool isConfirmed) {
    if (isConfirmed) Pay(id);
    else if (listener) listener->OnPurchaseFailed(*FindProduct(id), PurchaseFailure::UserCancelled);
}

}  // namespace

void Store::Initialize(const std::vector<Offered>& offered, Ref<StoreListener> newListener) {
    listener = newListener;
    // The offers are copied into the answer, which comes on a later frame, when the caller's
    // vector may be gone.
    standIn.Answer(Patience, [offered](StandIn::Outcome outcome) {
        if (!listener) return;
        if (outcome == StandIn::Outcome::Ok) Open(offered);
        else listener->OnInitializeFailed("PurchasingUnavailable");
    });
}

const std::vector<StoreProduct>& Store::Products() { return products; }
const StoreProduct* Store::Find(const std::string& id) { return FindProduct(id); }

bool Store::CanBuy(const std::string& id) {
    const StoreProduct* product = Find(id);
    return product && !product->IsPaid();
}

// The id must be one that Find knows, as the product is used unchecked. CanBuy tells that
// beforehand.
void Store::Buy(const std::string& id) { StoreSheet::Ask(*Find(id), Bind<&OnSheetClosed>(id)); }
