#pragma once

#include <memory>

#include "engine/core/frame.h"

// A service that isn't part of any scene, made when it is first needed.
template <class T>
class SingletonInstance {
public:
    static T& Instance() {
        [[maybe_unused]] static const bool resets = Frame::OnReset([] { _instance.reset(); });
        if (!_instance) _instance = std::make_unique<T>();
        return *_instance;
    }

private:
    static inline std::unique_ptr<T> _instance;
};
