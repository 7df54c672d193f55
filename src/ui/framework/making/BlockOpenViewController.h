/// Keeps buttons below its object from opening certain views, where a template is used again in another place.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class BlockOpenViewController : public engine::Component {
    ENGINE_CLASS(BlockOpenViewController, engine::Component)

public:
    bool Blocks(std::string_view name) const { return viewName == name; }

private:
    std::string viewName;
};

class BlockOpenViewControllers : public engine::Component {
    ENGINE_CLASS(BlockOpenViewControllers, engine::Component)

public:
    bool Blocks(std::string_view name) const { return std::ranges::find(viewNames, name) != viewNames.end(); }

private:
    std::vector<std::string> viewNames;
};

} // namespace game
