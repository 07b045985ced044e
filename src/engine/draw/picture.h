#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/asset.h"
#include "engine/core/geometry.h"

// A piece of art: an SVG or PNG file under data/art, named by its path, such as "art/interface/panel".
// It is made ready for whatever size it is shown at.
class Picture : public Asset {
public:
    // Where it is cut when it is stretched, from each edge; what lies outside keeps its measure. 0: not cut there.
    struct Cuts {
        float left = 0, top = 0, right = 0, bottom = 0;
        bool operator==(const Cuts&) const = default;
    };

    Picture();
    ~Picture() override;

    Vec2 size;  // as drawn, in units of its file
    Cuts cuts;
    // Places for an icon, a number and the like: [x, y] or [x, y, width, height] from the upper left corner.
    std::map<std::string, std::vector<float>> holds;

    const std::string& File() const { return file; }

    // The same drawing in other colours: "#8FD3F0" becomes what stands beside it. The look names the copy.
    using Dyes = std::map<std::string, std::string, std::less<>>;
    static Picture* Dyed(const std::string& path, const std::string& look, const Dyes& dyes);

    // One of the icons that stand in texts: "gold" is art/interface/icons/gold.
    static Picture* Icon(const std::string& name);

private:
    friend struct RasterSizes;

    static std::unique_ptr<Asset> ReadFile(const std::string& file);
    static const bool registered;

    std::string file;
    Dyes dyes;
    struct Sizes;
    mutable std::unique_ptr<Sizes> sizes;  // its pixels, for each size at which it is shown

    DESCRIBE(Picture, (Asset), ())
};
