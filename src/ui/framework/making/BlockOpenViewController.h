/// Keeps buttons below its object from opening certain views, where a template is used again in another place.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class BlockOpenViewController : public engine::Component {
    ENGINE_CLASS(BlockOpenViewController, engine::Component)

public:
    bool Blocks(std::string_view name) const { return viewName == name; }

private:
    std::string guid; // of the view's template, for the authors' tools
    std::string viewName;
};

class BlockOpenViewControllers : public engine::Component {
    ENGINE_CLASS(BlockOpenViewControllers, engine::Component)

public:
    struct Item {
        ENGINE_RECORD(Item)

        std::string guid;
        std::string viewName;
    };

    bool Blocks(std::string_view name) const { return std::ranges::find(items, name, &Item::viewName) != items.end(); }

private:
    std::vector<Item> items;
};

} // namespace game
