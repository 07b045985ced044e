#include "gameplay/tasks/tutorial_object_collection.h"

#include "engine/core/register.h"

REGISTER(TutorialObjectCollectionScene);
