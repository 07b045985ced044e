#pragma once

#include <string>

#include "engine/core/component.h"

class Puppet;

// Shows a gift's outfit on whoever will wear it.
class OutfitPicture : public Component {
public:
    void Show(const std::string& characterName, const std::string& outfit);

private:
    Ref<Puppet> figure;

    DESCRIBE(OutfitPicture, (Component), (figure))
};
