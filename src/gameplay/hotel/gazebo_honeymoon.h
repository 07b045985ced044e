#pragma once

#include <vector>

#include "engine/core/component.h"

class RequestConfig;

// Where the newly-weds are served.
class GazeboHoneymoon : public Component {
public:
    virtual void OnRoomCleared() {}
    virtual void FillServingCart(const std::vector<Ref<RequestConfig>>&) {}

    DESCRIBE(GazeboHoneymoon, (Component), ())
};
