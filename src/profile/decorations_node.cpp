#include "profile/decorations_node.h"

#include "engine/core/register.h"
#include "splittests/behaviors.h"
#include "splittests/behaviors_manager.h"

REGISTER(DecorationsSkinData);
REGISTER(DecorationsTypeData);
REGISTER(HotelDecorationsSaveToken);
REGISTER(PermanentHotelZoneSaveToken);
REGISTER(DecorationsDataContainer);

bool DecorationsNode::KnowsPermanentHotel() {
    const auto* test = BehaviorsManager::RunningTest<PermanentHotelBehavior>();
    return Data().IsOldUser || (test && test->GetCurrentGroupType() != PermanentHotelBehavior::GroupType::A_default);
}
