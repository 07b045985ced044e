#include "services/helpshift_controller.h"

#include "engine/core/frame.h"

Callbacks<>& HelpshiftController::OnMessageCountChanged() {
    static Callbacks<> callbacks;
    [[maybe_unused]] static const bool resets = Frame::OnReset([] { callbacks.RemoveAll(); });
    return callbacks;
}
