#pragma once

#include <string>

#include "engine/core/describe.h"

// How a text is broken into short lines: after so many words, or after the word that passes so many letters.
struct WrapLineDescription {
    int maxWordCountPerLine = 6;
    int maxCharCountPerLine = 35;

    std::string Wrap(const std::string& text) const;

    DESCRIBE(WrapLineDescription, (), (maxWordCountPerLine, maxCharCountPerLine))
};
