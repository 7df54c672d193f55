/// Living objects from the text of a template, for tests of what comes with templates.
#pragma once

#include "engine/content/text/TextForm.h"
#include "engine/objects/Instantiate.h"

#include <map>

/// The text names the assets by their keys.
inline engine::Ref<engine::GameObject>
InstantiateText(std::string_view text, const std::map<std::string, engine::Ref<engine::Object>>& assets = {}) {
    engine::Classes::RegisterListed();
    const auto find = [&](std::string_view path, const engine::ClassTable&) { return assets.at(std::string(path)); };
    return engine::Instantiate(engine::TextForm::ReadTemplate({"Test.prefab", text, find, nullptr}));
}
