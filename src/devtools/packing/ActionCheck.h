/// Action files of any form, and the slips in them with which a creature stands still, or shows and plays nothing.
#pragma once

#include "devtools/packing/ContentNames.h"

#include <memory>

namespace game {

class ActionReader;
class ActionScript;

/// Null for what is no action file.
std::unique_ptr<ActionReader> OpenActionFile(const std::string& path, const std::string& text);

/// Logs a warning for each action that doesn't lead on to one of the whole that its file becomes a part of.
void CheckNextActions(const std::string& path, const std::string& text, const ActionScript& whole);

class ActionCheck {
public:
    /// Tables tell which files creatures act from.
    explicit ActionCheck(const TableValues& values);

    /// Only some of those that aren't XML do.
    bool MayHoldActions(std::string_view path) const;
    void CheckFile(const std::string& path, const std::string& text, ContentNames& names) const;

private:
    Names m_files;     // of creatures
    Names m_lentFiles; // with actions that creatures borrow
};

} // namespace game
