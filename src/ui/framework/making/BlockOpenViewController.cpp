#include "ui/framework/making/BlockOpenViewController.h"

#include "ui/framework/making/OpenViewController.h"

namespace game {

CLASS_TABLE(BlockOpenViewController, FIELD(guid), FIELD(viewName))
CLASS_TABLE_NAMED("BlockOpenViewControllers.Item", BlockOpenViewControllers::Item, FIELD(guid), FIELD(viewName))
CLASS_TABLE(BlockOpenViewControllers, FIELD(items))

/// The nearest one of each kind above the object counts.
bool OpenViewController::IsBlocked(const engine::GameObject& object, std::string_view viewName) {
    const engine::Ref<engine::GameObject> parent = object.Parent();
    if (!parent) return false;
    const auto one = parent->GetComponentInParents<BlockOpenViewController>(engine::Search::WithInactive);
    if (one && one->Blocks(viewName)) return true;
    const auto several = parent->GetComponentInParents<BlockOpenViewControllers>(engine::Search::WithInactive);
    return several && several->Blocks(viewName);
}

} // namespace game
