/*
 * Registers the types of what the shop sells, and looks up a real money product by its store id.
 */
#include "framework/config/inapp_config.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/draw/picture.h"

REGISTER(Inapp);
REGISTER(RealMoneyInapp);
REGISTER(BundleInApp);
REGISTER(HotelServiceInApp);
REGISTER(GameResourceInapp);
REGISTER(InappConfig);
REGISTER(InappConfigManager);

const RealMoneyInapp* InappConfigManager::GetRealMoneyInappById(const std::string& shopId) {
    const std::vector<RealMoneyInapp>& all = Main().RealInApps;
    const auto found = std::ranges::find(all, shopId, &RealMoneyInapp::ShopId);
    // If an id occurs twice, the first row wins; the pointer leads into the list itself.
    return found == all.end() ? nullptr : &*found;
}
