#include "ui/tutorial/wrap_line.h"

#include <algorithm>

#include "engine/core/register.h"
#include "engine/core/text.h"

REGISTER(WrapLineDescription);

namespace {

// Letters that are seen: marks such as <gold> don't count, nor do the further bytes of a letter.
int VisibleLength(const std::string& text) {
    int length = 0;
    bool isMark = false;
    for (std::size_t i = 0; i < text.size(); i++) {
        if (!isMark && text[i] == '<' && text.find('>', i) != std::string::npos) isMark = true;
        if (!isMark && (text[i] & 0xC0) != 0x80) length++;
        if (text[i] == '>') isMark = false;
    }
    return length;
}

}  // namespace

int LetterCount(const std::string& text) {
    return static_cast<int>(std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; }));
}

// Lines end after a word. `put` adds one to the line, and is told when a new line has begun.
template <class Put>
std::string WrapLineDescription::WrapWords(const std::string& text, Put put) const {
    std::string wrapped;
    for (const std::string& ownLine : Split(text, '\n')) {
        std::string line;
        int words = 0;
        if (!wrapped.empty() && wrapped.back() != '\n') wrapped += "\n";
        for (const std::string& word : Split(ownLine, ' ')) {
            if (word.empty()) continue;
            put(line, word, words == 0);
            line += " ";
            if (++words < maxWordCountPerLine && VisibleLength(line) <= maxCharCountPerLine) continue;
            wrapped += line + "\n";
            line.clear();
            words = 0;
        }
        wrapped += line;
    }
    return wrapped;
}

std::string WrapLineDescription::Wrap(const std::string& text) const {
    return WrapWords(text, [](std::string& line, const std::string& word, bool) { line += word; });
}

std::string WrapLineDescription::WrapUnspaced(const std::string& text) const {
    int cutLetters = 0;  // of words that were cut, on this line
    return WrapWords(text, [&](std::string& line, const std::string& word, bool isNewLine) {
        if (isNewLine) cutLetters = 0;
        if (LetterCount(word) > maxCharCountPerLine) {
            line += CutWord(word, cutLetters);
        } else {
            if (LetterCount(word) + cutLetters > maxCharCountPerLine) line += "\n", cutLetters = 0;
            line += word;
        }
    });
}

// Marks stay whole; the text between them goes on in the next line wherever a line is full.
std::string WrapLineDescription::CutWord(const std::string& word, int& cutLetters) const {
    std::string result;
    bool isMark = false;
    for (std::size_t i = 0; i < word.size(); i++) {
        if (!isMark && word[i] == '<' && word.find('>', i) != std::string::npos) isMark = true;
        const bool isLetter = !isMark && (word[i] & 0xC0) != 0x80;
        if (isLetter && cutLetters == maxCharCountPerLine) result += "\n", cutLetters = 0;
        if (isLetter) cutLetters++;
        result += word[i];
        if (word[i] == '>') isMark = false;
    }
    return result;
}
