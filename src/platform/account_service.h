#pragma once

#include <string>

#include "engine/core/callbacks.h"
#include "engine/core/describe.h"

// What a phone's account shows to the cloud.
struct AccountCredential {
    std::string user;
    std::string token;
};

// The account that a phone belongs to. This one stands in for it: everybody who is called the same is the same user.
class AccountService {
public:
    enum class Kind { Apple, PlayGames };
    enum class State { Revoked, Authorized, NotFound, Transferred, Unknown };  // Unknown: it couldn't be asked
    DESCRIBE_NESTED_ENUM(State, Revoked, Authorized, NotFound, Transferred, Unknown)

    static bool IsSupported(Kind kind);

    // Authorized, with what the cloud wants to see; Unknown if nobody answered; else it was refused. A player who withdrew
    // it must be asked, and then allows it again.
    static void SignIn(Kind kind, bool mayAsk, const std::string& hashedNonce, Action<State, const AccountCredential&> done);
    static void SignOut(Kind kind);
    static bool IsAuthenticated(Kind kind);  // in this run

    static void GetCredentialState(const std::string& user, Action<State> done);
    static Callbacks<>& Revoked();  // the player withdrew it, in the phone's settings

    // Whose phone this is, and whether the game may still know that.
    static void SetOwner(const std::string& name);
    static void Revoke();
};
