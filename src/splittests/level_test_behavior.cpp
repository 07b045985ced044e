/*
 * Gives new players who take part their group's own level catalogue.
 */
#include "splittests/behaviors.h"

void LevelTestBehavior::CheckForEnable() {
    Enabled = IsNew;
    PlayOwnCatalogue("LevelTestBehavior", IsNew && isTesting);
}
