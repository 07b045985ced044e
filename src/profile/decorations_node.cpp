#include "profile/decorations_node.h"

#include "engine/core/register.h"

REGISTER(DecorationsSkinData);
REGISTER(DecorationsTypeData);
REGISTER(HotelDecorationsSaveToken);
REGISTER(PermanentHotelZoneSaveToken);
REGISTER(DecorationsDataContainer);
