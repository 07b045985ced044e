/*
 * Joins a scale punch and a jump of equal length into one endless tween, started on waking.
 */
#include "ui/hud/indicator_animation.h"

#include "engine/core/register.h"
#include "engine/core/scene_object.h"

REGISTER(IndicatorAnimation);

void IndicatorAnimation::Wake() {
    Sequence hop;
    hop.Append(Tween::Punch(&Object(), _scaleVector * _scaleForce, _animationDuration)).Join(Tween::Jump(&Object(), _jumpForce, _animationDuration));
    loop = hop.Endless().Play();
}
