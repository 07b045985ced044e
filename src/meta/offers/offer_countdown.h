#pragma once

#include <string>

class SceneObject;
class Text;

// How long an offer still runs. Called each second, it beats with them.
void BeatOfferCountdown(const std::string& offerId, Text& label, SceneObject& beating);
