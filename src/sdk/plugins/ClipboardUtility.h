/// The system's clipboard, through a plug-in of its own. Failures of that plug-in's calls reach the caller.
#pragma once

#include <string>
#include <string_view>

namespace game {

class IClipboard {
public:
    virtual ~IClipboard() = default;

    virtual void SetText(std::string_view str) = 0;
    virtual std::string GetText() const = 0;
};

class ClipboardUtility {
public:
    static IClipboard& board();

    static std::string GetText() { return board().GetText(); }
    static void SetText(std::string_view text) { board().SetText(text); }
};

} // namespace game
