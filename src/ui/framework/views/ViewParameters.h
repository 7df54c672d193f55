/// What a view is opened with, as texts by key: "?tabIndex=2&lastUI=WorldMapUI" of a deep link.
///
///     void ShopUI::SetParameters(const ViewParameters& parameters) {
///         Base::SetParameters(parameters);
///         m_firstTab = GetIntParameter(parameters, "tabIndex").value_or(1) - 1;
///     }
#pragma once

#include "engine/base/OrderedMap.h"
#include "records/UniqueId.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

using ViewParameters = engine::OrderedMap<std::string, std::string>;

// None when the key is missing or its text is no such value.

std::optional<bool> GetBoolParameter(const ViewParameters& parameters, std::string_view key);
std::optional<std::int32_t> GetIntParameter(const ViewParameters& parameters, std::string_view key);
std::optional<std::string> GetStringParameter(const ViewParameters& parameters, std::string_view key);
/// Pieces between commas, empty ones too.
std::optional<std::vector<std::string>> GetStringArrayParameter(const ViewParameters& parameters, std::string_view key);
std::optional<unique::id> GetUniqueIDParameter(const ViewParameters& parameters, std::string_view key);

} // namespace game
