/*
 * Splits a line into words once, in the constructor; the other methods then move m_next through
 * them. Word, Number and Seconds demand a word and throw if it is missing or unfit, while Take and
 * TakePhrase only move on if the text matches. End is called last, to refuse leftovers.
 */
#include "engine/base/LineWords.h"
#include "engine/base/NumberParse.h"

namespace engine {

LineWords::LineWords(std::string_view line, int number) : m_number(number) {
    constexpr std::string_view Blanks = " \t\r";
    while (true) {
        line.remove_prefix(std::min(line.find_first_not_of(Blanks), line.size()));
        // Looked for only where a word would begin, so a//b stays one word and slashes in quotes
        // are kept.
        if (line.empty() || line.starts_with("//")) return;
        if (line.front() == '"') {
            const size_t end = line.find('"', 1);
            if (end == std::string_view::npos) Fail("a quotation mark is missing");
            m_words.emplace_back(line.substr(1, end - 1));
            // The word ends at the closing quote even without a blank: "a"b gives a and b.
            line.remove_prefix(end + 1);
        } else {
            const size_t end = std::min(line.find_first_of(Blanks), line.size());
            m_words.emplace_back(line.substr(0, end));
            line.remove_prefix(end);
        }
    }
}

std::string LineWords::Word(const char* what) {
    if (IsEmpty()) Fail(std::string(what) + " is missing");
    return m_words[m_next++];
}

float LineWords::Number(const char* what) {
    const std::string word = Word(what);
    const std::optional<float> number = ParseFloat(word);
    if (!number || !std::isfinite(*number)) Fail(std::string(what) + " isn't a number: " + word);
    return *number;
}

bool LineWords::Take(std::string_view word) {
    if (IsEmpty() || m_words[m_next] != word) return false;
    ++m_next;
    return true;
}

bool LineWords::TakePhrase(std::string_view phrase) {
    const size_t blank = phrase.find(' ');
    if (!Take(phrase.substr(0, blank))) return false;
    if (blank == std::string_view::npos || TakePhrase(phrase.substr(blank + 1))) return true;
    // Each level takes back its own word, so a phrase that fails at its third word leaves m_next
    // where it was.
    --m_next;
    return false;
}

double LineWords::Seconds(const char* what) {
    constexpr std::pair<char, double> Units[] = {{'s', 1.0}, {'m', 60.0}, {'h', 3600.0}, {'d', 86400.0}};
    const std::string word = Word(what);
    const std::optional<double> amount = ParseDouble(word.substr(0, word.size() - 1));
    // The last letter picks the factor: 1.5m gives 1.5 * 60 = 90. A negative amount or an unknown
    // unit falls through to Fail.
    for (const auto& [unit, seconds] : Units)
        if (amount && *amount >= 0.0 && word.ends_with(unit)) return *amount * seconds;
    Fail(std::string(what) + " is written as 1.5s, not as \"" + word + "\"");
}

void LineWords::End() const {
    if (!IsEmpty()) Fail("nobody expects \"" + m_words[m_next] + "\" here");
}

void LineWords::Fail(const std::string& problem) const {
    throw Error("line " + std::to_string(m_number) + ": " + problem);
}

} // namespace engine
