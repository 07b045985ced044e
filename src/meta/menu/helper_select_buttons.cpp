#include "meta/menu/helper_select_buttons.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"
#include "engine/draw/picture.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"

REGISTER(PetSelectButton);
REGISTER(PassiveSelectButton);
