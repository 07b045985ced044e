#include "ui/tutorial/wrap_line.h"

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

std::string WrapLineDescription::Wrap(const std::string& text) const {
    std::string wrapped, line;
    int words = 0;
    for (const std::string& word : Split(text, ' ')) {
        if (word.empty()) continue;
        line += word + " ";
        if (++words < maxWordCountPerLine && VisibleLength(line) <= maxCharCountPerLine) continue;
        wrapped += line + "\n";
        line.clear();
        words = 0;
    }
    return wrapped + line;
}
