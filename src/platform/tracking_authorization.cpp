/*
 * Only logs that the player would be asked now.
 */
#include "platform/tracking_authorization.h"

#include "engine/base/log.h"

void TrackingAuthorization::Request() { LogInfo("[TrackingAuthorization] the phone asks the player"); }
