#pragma once

#include <string>

#include "engine/core/describe.h"

int LetterCount(const std::string& text);  // marks such as <gold> included

// How a text is broken into short lines: where it says so itself, after so many words, or after the word that passes so many letters.
struct WrapLineDescription {
    int maxWordCountPerLine = 6;
    int maxCharCountPerLine = 35;

    std::string Wrap(const std::string& text) const;
    // For languages that write without blanks: also breaks within what is longer than a line.
    std::string WrapUnspaced(const std::string& text) const;

private:
    std::string CutWord(const std::string& word, int& cutLetters) const;
    template <class Put>
    std::string WrapWords(const std::string& text, Put put) const;

    DESCRIBE(WrapLineDescription, (), (maxWordCountPerLine, maxCharCountPerLine))
};
