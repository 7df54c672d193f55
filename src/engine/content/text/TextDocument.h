/// The words, texts and brackets of a file in text form, before any class is asked about them.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Made on any thread. What is wrong with the text is kept until somebody wants to read on.
class TextDocument {
public:
    enum class Kind : uint8_t { Word, Text, Reference, Equals, Row, List, Block };

    struct Node {
        Kind kind;
        uint32_t start; ///< where its text begins, for a Text behind the quote
        uint32_t length;
        uint32_t next;  ///< the place of the one behind it among `nodes`; 0 for none
        uint32_t first; ///< the place of the first one in its brackets; 0 for none
    };

    struct Fault {
        uint32_t start;
        std::string message;
    };

    explicit TextDocument(std::string text);

    const std::optional<Fault>& FirstFault() const { return m_fault; }

    /// The first node of the file, and the first in a node's brackets; null for none.
    const Node* First() const { return At(m_nodes.front().first); }
    const Node* First(const Node& node) const { return At(node.first); }
    const Node* Next(const Node& node) const { return At(node.next); }

    /// The node's text as the file has it.
    std::string_view Source(const Node& node) const { return std::string_view(m_text).substr(node.start, node.length); }
    /// A Word, or a Text with its escapes resolved.
    std::string TextOf(const Node& node) const;

    /// "12:9": line and column, both from 1.
    std::string PlaceOf(uint32_t start) const;

private:
    class Parser;

    const Node* At(uint32_t place) const { return place ? &m_nodes[place] : nullptr; }

    std::string m_text;
    std::vector<Node> m_nodes; // the first stands for the file
    std::optional<Fault> m_fault;
};

/// Whether a name with this letter can stand without quotes.
bool IsWordLetter(char letter);

/// Resolves the escapes of quoted text.
std::string Unescape(std::string_view quoted);

} // namespace engine
