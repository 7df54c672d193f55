/// The clients of the bug tracker and of the translation service. Their addresses are in `ToolSettings`.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace game::Vantor {

namespace BugTracking {

/// Nothing tells whether it arrived.
void Report(std::string_view accessToken, std::string_view gameCode, std::string_view bundleVersion, int type,
            std::string_view pid, std::string_view context);
/// A fixed report, with the test account of the settings.
void Test();

} // namespace BugTracking

namespace GoogleTranslationAPI {

using OnTranslated = std::function<void(const std::string& result)>;

/// The callback may be empty. It isn't called when no reply comes.
void Translate(std::string_view text, std::string_view sourceLanguage, std::string_view targetLanguage,
               OnTranslated onTranslated);
/// The translated sentences of a reply, joined; empty for a reply of another shape.
std::string Parse(std::string_view result);
/// A fixed paragraph into Korean.
void Test();

} // namespace GoogleTranslationAPI

} // namespace game::Vantor
