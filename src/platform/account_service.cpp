#include "platform/account_service.h"

#include <set>

#include "engine/base/application.h"
#include "engine/core/frame.h"
#include "platform/stand_in.h"

namespace {

constexpr double Patience = 60;  // seconds that a player may take
constexpr const char* OwnerKey = "StandInAccount";
constexpr const char* RevokedKey = "StandInAccountRevoked";

const StandIn standIn("sign-in");
std::set<AccountService::Kind> authenticated;
Callbacks<> revoked;

[[maybe_unused]] const bool resets = Frame::OnReset([] {
    authenticated.clear();
    revoked.RemoveAll();
});

std::string Owner() { return StoredSettings::GetString(OwnerKey, "player"); }

}  // namespace

bool AccountService::IsSupported(Kind kind) { return Application::GetPlatform() == (kind == Kind::Apple ? Platform::Ios : Platform::Android); }

void AccountService::SignIn(Kind kind, bool mayAsk, const std::string& hashedNonce, Action<State, const AccountCredential&> done) {
    standIn.Answer(Patience, [=](StandIn::Outcome outcome) {
        if (outcome != StandIn::Outcome::Ok) return done(State::Unknown, {});
        // Deleted before the check below, so a sign-in that may ask gets past an earlier
        // withdrawal, while a silent one ends in Revoked.
        if (mayAsk) StoredSettings::Delete(RevokedKey);
        if (StoredSettings::Has(RevokedKey)) return done(State::Revoked, {});
        authenticated.insert(kind);
        // Owner "player" and nonce "ab12" give the token "player:ab12".
        done(State::Authorized, {Owner(), Owner() + ":" + hashedNonce});
    });
}

void AccountService::SignOut(Kind kind) { authenticated.erase(kind); }
bool AccountService::IsAuthenticated(Kind kind) { return authenticated.contains(kind); }

void AccountService::GetCredentialState(const std::string& user, Action<State> done) {
    standIn.Answer(Patience, [=](StandIn::Outcome outcome) {
        if (outcome != StandIn::Outcome::Ok) done(State::Unknown);
        else if (user != Owner()) done(State::NotFound);
        else done(StoredSettings::Has(RevokedKey) ? State::Revoked : State::Authorized);
    });
}

Callbacks<>& AccountService::Revoked() { return revoked; }

void AccountService::SetOwner(const std::string& name) { StoredSettings::SetString(OwnerKey, name); }

void AccountService::Revoke() {
    StoredSettings::SetInt(RevokedKey, 1);
    authenticated.clear();
    // Comes last, so listeners already find the mark stored and nobody authenticated.
    revoked();
}
