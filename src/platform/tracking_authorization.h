#pragma once

#include "engine/core/describe.h"

// The phone's own question whether a player may be followed across applications. There is none on this machine: the state
// stays as it is, and the log says when it would be asked.
class TrackingAuthorization {
public:
    enum class Status { NotDetermined, Restricted, Denied, Authorized };
    DESCRIBE_NESTED_ENUM(Status, NotDetermined, Restricted, Denied, Authorized)

    static Status Current() { return Status::NotDetermined; }
    static void Request();
};
