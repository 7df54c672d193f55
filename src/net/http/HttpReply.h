/// A reply of the game server on its way through the client: parsed once, shared by all who read it.
#pragma once

#include "engine/classes/ClassTable.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

namespace engine {
class JsonValue;
}

namespace game {

class HttpReply {
public:
    /// What was read from one reply, by class. Null stands for a class that the reply doesn't fit.
    using Records = std::unordered_map<const engine::ClassTable*, std::shared_ptr<void>>;

    /// A text whose tree would take more is unreadable. The login of a full inventory takes a twentieth of it.
    static constexpr std::size_t MostMemory = 128 * 1024 * 1024;

    /// No reply.
    HttpReply() = default;
    explicit HttpReply(engine::JsonValue json);
    /// Empty for a text that is no JSON object.
    static HttpReply Parse(std::string_view text);

    bool empty() const { return !m_content; }
    std::string Text() const;

    /// Members go to the fields and properties of their name. None for an empty reply, and when a member is of the
    /// wrong kind, which is logged.
    template <class T>
    std::optional<T> As() const {
        std::optional<T> record(std::in_place);
        if (!ReadInto(T::Class(), &*record)) record.reset();
        return record;
    }
    /// A record of a class that is known by its table; null where the other gives none. Who asks after the listeners
    /// gets what they have shared.
    std::shared_ptr<void> As(const engine::ClassTable& recordClass) const;
    /// Keeps what the listeners have shared.
    void Keep(Records records) const;

private:
    struct Content;

    bool ReadInto(const engine::ClassTable& recordClass, void* record) const;

    std::shared_ptr<Content> m_content;
};

/// What the callback of a request is told.
struct HttpRequestResult {
    bool result = false; ///< a reply came, and it tells of success
    HttpReply response;  ///< the server's, or a failure that the client made

    template <class T>
    std::optional<T> GetResponse() const {
        return response.As<T>();
    }
};

} // namespace game
