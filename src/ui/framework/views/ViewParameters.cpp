#include "ui/framework/views/ViewParameters.h"

#include "core/text/StringExtension.h"
#include "engine/base/NumberParse.h"

namespace game {

namespace {

/// Null for a missing key.
const std::string* Find(const ViewParameters& parameters, std::string_view key) {
    const auto found = parameters.find(key);
    return found == parameters.end() ? nullptr : &found->second;
}

} // namespace

std::optional<bool> GetBoolParameter(const ViewParameters& parameters, std::string_view key) {
    const std::string* text = Find(parameters, key);
    return text ? engine::ParseBool(*text) : std::nullopt;
}

std::optional<std::int32_t> GetIntParameter(const ViewParameters& parameters, std::string_view key) {
    const std::string* text = Find(parameters, key);
    return text ? engine::ParseInt32(*text) : std::nullopt;
}

std::optional<std::string> GetStringParameter(const ViewParameters& parameters, std::string_view key) {
    const std::string* text = Find(parameters, key);
    return text ? std::optional(*text) : std::nullopt;
}

std::optional<std::vector<std::string>> GetStringArrayParameter(const ViewParameters& parameters,
                                                                std::string_view key) {
    const std::string* text = Find(parameters, key);
    if (!text) return std::nullopt;
    const std::vector<std::string_view> pieces = StringExtension::Split(*text, ',');
    return std::vector<std::string>(pieces.begin(), pieces.end());
}

std::optional<unique::id> GetUniqueIDParameter(const ViewParameters& parameters, std::string_view key) {
    const std::string* text = Find(parameters, key);
    return text ? unique::id::TryParse(*text) : std::nullopt;
}

} // namespace game
