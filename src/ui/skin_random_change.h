#pragma once

#include <vector>

#include "engine/core/component.h"

class Image;
class Picture;

// Pictures that change together: to one look of several, by chance or as somebody says.
class SkinRandomChange : public Component {
public:
    struct Skin {
        Ref<Image> TargetObject;
        std::vector<Ref<Picture>> Veariants;
        DESCRIBE(Skin, (), (TargetObject, Veariants))
    };

    void SetSkin(int id);  // what has no such look stays as it is

protected:
    void Start() override;

private:
    std::vector<Skin> _scinObj;
    bool _isRandom = false;

    DESCRIBE(SkinRandomChange, (Component), (_scinObj, _isRandom))
};

// Says that an object keeps its material when others get a new one.
class IgnoreMaterialReplace : public Component {
    DESCRIBE(IgnoreMaterialReplace, (Component), ())
};
