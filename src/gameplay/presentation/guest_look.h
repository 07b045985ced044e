#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Animator;
class Guest;
class Puppet;
class Request;

// How guests look: cheerful at first, restless after a while, cross in the end. What they travel with they carry in and out
// of the hotel.
class GuestLook : public Component {
protected:
    void Wake() override;

private:
    void ShowPatience(Request& request);
    void ShowLuggage();
    void Show(const char* mood, int newImpatience);

    std::string luggage;  // a thing that puppets can hold

    Ref<Guest> guest;
    std::vector<Ref<Puppet>> figures;
    std::vector<Ref<Animator>> animators;
    int impatience = 0;

    DESCRIBE(GuestLook, (Component), (luggage))
};
