#pragma once

#include "engine/core/component.h"

class BoxCollider2D;
class GameArea;

// A room in which guests wait or walk about: anywhere in its box.
class RoomMarker : public Component {
public:
    Ref<GameArea> gameArea;  // found above it unless set

    BoxCollider2D* Bounds() const;

protected:
    void Start() override;

    DESCRIBE(RoomMarker, (Component), (gameArea))
};
