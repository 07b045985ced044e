#pragma once

#include "engine/core/component.h"
#include "shared/windows_enum.h"

// Makes a button that opens a window: "components": {"WindowOpener": {"window": "NewsWindow"}}.
class WindowOpener : public Component {
public:
    WindowsEnum window = WindowsEnum::Unknown;

protected:
    void Wake() override;

private:
    void Open();

    DESCRIBE(WindowOpener, (Component), (window))
};
