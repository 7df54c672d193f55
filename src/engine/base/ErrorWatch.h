/// Keeps the errors that are logged while it lives, also while the log is off: tests and scripted runs fail by them.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// An error goes to the youngest watch whose text it contains, and to no other.
class ErrorWatch {
public:
    explicit ErrorWatch(std::string text = "");
    ~ErrorWatch();
    ErrorWatch(const ErrorWatch&) = delete;
    ErrorWatch& operator=(const ErrorWatch&) = delete;

    const std::string& Text() const { return m_text; }
    /// How many messages it has heard in all, taken or not.
    size_t Count() const;
    /// The messages since the last call.
    std::vector<std::string> Take();

    /// The log calls it with every error and exception, on any thread.
    static void Report(std::string_view message);

private:
    const std::string m_text;
    std::vector<std::string> m_messages;
    size_t m_count = 0;
};

} // namespace engine
