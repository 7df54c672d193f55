/*
 * Splits a text into nodes in a single pass and answers where they stand and what they say. The
 * Parser appends nodes to one vector and links them by their places in it, while a stack of open
 * brackets tells where the next node belongs. The first fault ends the pass and is kept in the
 * document, along with the nodes made until then. Texts keep their escapes in the nodes; TextOf
 * resolves them on request.
 */
#include "engine/content/text/TextDocument.h"
#include "engine/base/Utf16.h"

#include <charconv>

namespace engine {

namespace {

/// Deeper brackets are no content but damage, and would use up the stack of whoever reads them.
constexpr size_t DeepestNesting = 200;

// A comma counts as blank, so it may separate values but is never required and leaves no node.
bool IsBlank(char letter) {
    return letter == ' ' || letter == '\n' || letter == '\t' || letter == '\r' || letter == ',';
}

// Exactly four digits or nothing: from_chars alone would also accept fewer, or stop early at a
// foreign letter.
std::optional<char32_t> ReadHex(std::string_view digits) {
    uint32_t value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    if (digits.size() != 4 || error != std::errc() || end != digits.data() + 4) return std::nullopt;
    return value;
}

} // namespace

class TextDocument::Parser {
public:
    explicit Parser(TextDocument& document) : m_document(document), m_text(document.m_text) {}

    void Run() {
        // The bottom entry stands for the file's own node, place 0. It is never popped, so a stack
        // of size 1 means that no bracket is open.
        m_open.push_back({0, 0, 0});
        // Skips a UTF-8 byte order mark, whose bytes would otherwise pass as word letters and
        // stick to the first word.
        if (m_text.starts_with("\xEF\xBB\xBF")) m_position = 3;
        while (!m_document.m_fault && SkipBlanks())
            ReadOne();
        if (m_document.m_fault || m_open.size() == 1) return;
        // The innermost open bracket is the one reported.
        const Node& node = m_document.m_nodes[m_open.back().node];
        Fail(node.start, std::string("this ") + m_text[node.start] + " is never closed");
    }

private:
    struct Open {
        uint32_t node;
        uint32_t last; // the latest node in its brackets
        char closing;
    };

    bool SkipBlanks() {
        while (m_position < m_text.size()) {
            // Comments are recognized only between nodes. Inside quotes or a reference, "//"
            // belongs to the text or path.
            if (m_text.substr(m_position).starts_with("//"))
                m_position = std::min(m_text.find('\n', m_position), m_text.size());
            else if (IsBlank(m_text[m_position]))
                ++m_position;
            else
                return true;
        }
        return false;
    }

    void ReadOne() {
        const char letter = m_text[m_position];
        const size_t start = m_position;
        if (IsWordLetter(letter)) {
            while (m_position < m_text.size() && IsWordLetter(m_text[m_position]))
                ++m_position;
            Add(Kind::Word, start, m_position - start);
            return;
        }
        switch (letter) {
        case '"':
            // Leaves out both quotes: "ab" at 0 ends at 4, which gives start 1 and length 2.
            if (SkipQuotes()) Add(Kind::Text, start + 1, m_position - start - 2);
            return;
        case '@':
            if (SkipReference()) Add(Kind::Reference, start, m_position - start);
            return;
        case '=':
            ++m_position;
            Add(Kind::Equals, start, 1);
            return;
        case '{':
            return OpenBrackets(Kind::Block, '}');
        case '[':
            return OpenBrackets(Kind::List, ']');
        case '(':
            return OpenBrackets(Kind::Row, ')');
        case '}':
        case ']':
        case ')':
            return CloseBrackets(letter);
        default:
            Fail(start, std::string("a ") + letter + " has no meaning here; names with signs stand in quotes");
        }
    }

    // Links the node behind the latest one in the same brackets, or as the first in them. For "a =
    // 1" the file's first is 1, whose next is 2, whose next is 3. Place 0 can mean "none" because
    // the file's node is nobody's child or neighbour.
    void Add(Kind kind, size_t start, size_t length) {
        const auto place = static_cast<uint32_t>(m_document.m_nodes.size());
        Open& open = m_open.back();
        if (open.last)
            m_document.m_nodes[open.last].next = place;
        else
            m_document.m_nodes[open.node].first = place;
        open.last = place;
        m_document.m_nodes.push_back({kind, static_cast<uint32_t>(start), static_cast<uint32_t>(length), 0, 0});
    }

    void OpenBrackets(Kind kind, char closing) {
        // The file's own entry is counted too, so 200 brackets may be open at once and the next
        // one fails.
        if (m_open.size() > DeepestNesting) return Fail(m_position, "too many brackets inside each other");
        // Must come before the push: the bracket's node belongs to the outer brackets, and Add
        // leaves its place in their last, from where the new entry takes it.
        Add(kind, m_position, 1);
        m_open.push_back({m_open.back().last, 0, closing});
        ++m_position;
    }

    void CloseBrackets(char closing) {
        // Checked first, since the file's entry has no closing letter to compare with or to name
        // in the message.
        if (m_open.size() == 1) return Fail(m_position, std::string("this ") + closing + " closes nothing");
        if (m_open.back().closing != closing)
            return Fail(m_position, std::string("a ") + closing + " where a " + m_open.back().closing + " must come");
        m_open.pop_back();
        ++m_position;
    }

    /// Stands behind the closing quotes afterwards.
    bool SkipQuotes() {
        const size_t start = m_position++;
        for (; m_position < m_text.size() && m_text[m_position] != '\n'; ++m_position) {
            if (m_text[m_position] == '"') return ++m_position, true;
            if (m_text[m_position] != '\\') continue;
            // Steps onto the escaped letter, so that an escaped quote does not end the text. At
            // the end of the file the zero matches no escape and becomes a fault.
            const char escape = ++m_position < m_text.size() ? m_text[m_position] : '\0';
            // A u without four hex digits falls through to the branch below, where u is not among
            // the known letters.
            if (escape == 'u' && ReadHex(m_text.substr(m_position + 1, 4)))
                m_position += 4;
            else if (std::string_view("ntr\"\\").find(escape) == std::string_view::npos)
                return Fail(m_position - 1, "an unknown escape; a backslash is written \\\\"), false;
        }
        return Fail(start, "a text without closing quotes in its line"), false;
    }

    bool SkipReference() {
        ++m_position;
        while (m_position < m_text.size()) {
            const char letter = m_text[m_position];
            // A quoted piece lets a path hold names with blanks or signs. It stays part of the
            // same node, quotes included.
            if (letter == '"') {
                if (!SkipQuotes()) return false;
            } else if (letter == '[') {
                const size_t start = m_position++;
                while (m_position < m_text.size() && m_text[m_position] >= '0' && m_text[m_position] <= '9')
                    ++m_position;
                // The distance includes the "[", so one to six digits are allowed and 999999 is
                // the largest index.
                if (m_position == start + 1 || m_position - start > 7 || !m_text.substr(m_position).starts_with(']'))
                    return Fail(start, "in a path stands a number between [ and ], counted from 0"), false;
                ++m_position;
            } else if (IsWordLetter(letter) || letter == '/' || letter == ':')
                ++m_position;
            else
                break;
        }
        return true;
    }

    // Run looks at the fault before each further node, so nothing is read after it and it is not
    // overwritten.
    void Fail(size_t start, std::string message) {
        m_document.m_fault = {static_cast<uint32_t>(start), std::move(message)};
    }

    TextDocument& m_document;
    // A view into the document's own text, which stays in place while the constructor runs the
    // Parser.
    std::string_view m_text;
    size_t m_position = 0;
    std::vector<Open> m_open;
};

TextDocument::TextDocument(std::string text) : m_text(std::move(text)) {
    m_nodes.reserve(m_text.size() / 8);
    // Needed before any parsing, as Add links the first nodes to it. First reads it too, even when
    // the text was refused.
    m_nodes.push_back({Kind::Block, 0, 0, 0, 0});
    // Places are kept in 32 bits, so a text beyond this limit is not parsed at all.
    if (m_text.size() > UINT32_MAX / 2)
        m_fault = {0, "the file is too large to be a text"};
    else
        Parser(*this).Run();
}

std::string TextDocument::TextOf(const Node& node) const {
    return node.kind == Kind::Text ? Unescape(Source(node)) : std::string(Source(node));
}

// In "ab\ncd" the place of d is 4, which gives "2:2".
std::string TextDocument::PlaceOf(uint32_t start) const {
    const std::string_view before = std::string_view(m_text).substr(0, start);
    const auto line = std::ranges::count(before, '\n') + 1;
    const std::string_view inLine = before.substr(before.rfind('\n') + 1);
    // Leaves out the continuation bytes of UTF-8, so a letter of several bytes counts as one
    // column.
    const auto column = std::ranges::count_if(inLine, [](char letter) { return (letter & 0xC0) != 0x80; }) + 1;
    return std::to_string(line) + ":" + std::to_string(column);
}

// Signs and the dot let numbers such as "-1.5" be one word. Bytes above 127 are let in so that
// UTF-8 letters are not cut apart.
bool IsWordLetter(char letter) {
    return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') || (letter >= '0' && letter <= '9') ||
           letter == '_' || letter == '.' || letter == '-' || letter == '+' || letter == '#' || (letter & 0x80);
}

std::string Unescape(std::string_view quoted) {
    std::string text;
    text.reserve(quoted.size());
    for (size_t position = 0; position < quoted.size(); ++position) {
        // A backslash at the very end has nothing to escape and is kept as it is.
        if (quoted[position] != '\\' || position + 1 == quoted.size()) {
            text += quoted[position];
            continue;
        }
        switch (const char escape = quoted[++position]) {
        case 'n':
            text += '\n';
            break;
        case 't':
            text += '\t';
            break;
        case 'r':
            text += '\r';
            break;
        case 'u':
            // Quotes that passed the Parser have four valid digits here; for other input the
            // replacement character stands in. The jump of 4 may then pass the end, which simply
            // ends the loop.
            AppendUtf8(text, ReadHex(quoted.substr(position + 1, 4)).value_or(ReplacementCharacter));
            position += 4;
            break;
        // A quote or a backslash stands for itself, and so does a letter that is no known escape.
        default:
            text += escape;
        }
    }
    return text;
}

} // namespace engine
