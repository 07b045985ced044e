/*
 * Registers an empty container; a login attempt does no more than log a missing connection.
 */
#include "profile/social_node.h"

#include "engine/base/application.h"
#include "engine/base/log.h"
#include "engine/core/register.h"

REGISTER(SocialDataContainer);

void SocialNode::TryLoginFacebook() {
    if (!Application::HasInternet()) LogInfo("Internet not reachable");
}
