#pragma once

#include <memory>
#include <string>

#include "engine/core/describe.h"
#include "engine/core/ref.h"

class Type;

// Shared data that scenes and tables refer to by name: a request's configuration, a tree, a picture.
// Loaded once and kept; one live instance, which may be changed in place.
class Asset : public Tracked {
public:
    const std::string& Name() const { return name; }  // the file's, without folder and extension

protected:
    std::string name;

private:
    friend class Assets;
    DESCRIBE(Asset, (), ())
};

// Finds files under data/ without regard to case and without extension, and keeps what it has read.
class Assets {
public:
    // The asset of class T in `path`, or none. A file that can't be read throws DataError.
    // A file may be of a class that descends from T, if it says so: {"class": "GuestsPool", ...}.
    template <class T>
    static T* Load(const std::string& path) { return dynamic_cast<T*>(Load(path, TypeOf<T>())); }
    static Asset* Load(const std::string& path, const Type& type);

    // How files of a class are read where it isn't the described fields of one JSON object.
    using Loader = std::unique_ptr<Asset> (*)(const std::string& file);
    static bool AddLoader(const Type& (*type)(), Loader loader);

    static void Add(std::unique_ptr<Asset> asset, const std::string& path);  // made by code, found like any other
};
