/*
 * Does nothing but register TutorialObjectCollectionScene with the engine.
 */
#include "ui/tutorial/tutorial_object_collection.h"

#include "engine/core/register.h"

REGISTER(TutorialObjectCollectionScene);
