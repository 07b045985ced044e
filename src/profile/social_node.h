#pragma once

#include "profile/profile_node.h"

struct SocialDataContainer {
    DESCRIBE(SocialDataContainer, (), ())
};

// The sign-in with a social network, which the game doesn't offer: nobody is ever signed in.
class SocialNode : public ProfileNode<SocialDataContainer, SocialNode> {
public:
    static SocialDataContainer GetDefaultData() { return {}; }
    static void Join(SocialDataContainer&, const SocialDataContainer&) {}

    static bool IsLogged() { return false; }
    static void TryLoginFacebook();
    static void TryLogoutFacebook() {}
};
