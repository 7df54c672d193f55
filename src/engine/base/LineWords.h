/// Reads small text files that people write: lines of words and numbers, with "//" comments.
#pragma once

#include "engine/base/Error.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// One line's words, taken from the left. What isn't there or isn't a number raises an Error that names the line.
class LineWords {
public:
    LineWords(std::string_view line, int number);

    bool IsEmpty() const { return m_next == m_words.size(); }
    std::string Word(const char* what);
    float Number(const char* what);
    /// Written as 1.5s, 10m, 2h or 1d.
    double Seconds(const char* what);
    /// Takes the next word if it is this one.
    bool Take(std::string_view word);
    /// Takes several words with a blank between them: all or none.
    bool TakePhrase(std::string_view phrase);
    /// Raises an Error unless all words are taken.
    void End() const;
    [[noreturn]] void Fail(const std::string& problem) const;

private:
    std::vector<std::string> m_words;
    size_t m_next = 0;
    int m_number;
};

/// Calls it with each line that has words, and its number from 1. False from the call ends the reading; answers where
/// the rest begins.
template <class Visitor>
size_t ForEachLine(std::string_view text, Visitor&& visit) {
    int number = 0;
    for (size_t start = 0; start < text.size();) {
        const size_t end = std::min(text.find('\n', start), text.size());
        LineWords words(text.substr(start, end - start), ++number);
        start = std::min(end + 1, text.size());
        if (!words.IsEmpty() && !visit(words)) return start;
    }
    return text.size();
}

} // namespace engine
