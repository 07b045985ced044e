#pragma once

#include "framework/config/sheet_singleton.h"

// A table that is its own record: MiniGameConfig::Instance().GameTries.
class AbstractGameConfig : public Asset {
public:
    virtual void Init() {}  // once, when it has been read

    DESCRIBE(AbstractGameConfig, (Asset), ())
};

template <class T>
class SelfLoadingConfig : public AbstractGameConfig {
public:
    static T& Instance() {
        if (T* live = instance) return *live;
        T* loaded = static_cast<T*>(LoadTable(TablePath(TypeOf<T>()), TypeOf<T>(), TypeOf<T>()));
        if (!loaded) ThrowNoTable(TypeOf<T>());
        instance = loaded;
        loaded->Init();
        return *loaded;
    }

private:
    inline static Ref<T> instance;
};
