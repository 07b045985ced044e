/*
 * Holds the settings of the hop and the handle that stops it on destruction.
 */
#pragma once

#include "engine/core/component.h"
#include "engine/core/geometry.h"
#include "engine/motion/tween.h"

// Hops without end, to be noticed.
class IndicatorAnimation : public Component {
public:
    // Times the force this gives (-0.2, 0.2): narrower and taller.
    Vec2 _scaleVector{-1, 1};
    float _scaleForce = 0.2f, _jumpForce = 20.6f;
    float _animationDuration = 0.5f;  // seconds

protected:
    void Wake() override;
    void Destroyed() override { loop.Kill(); }

private:
    Tween loop;

    DESCRIBE(IndicatorAnimation, (Component), (_scaleVector, _scaleForce, _jumpForce, _animationDuration))
};
