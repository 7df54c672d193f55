/// Loads the object template that a view is copied from, from where the view table says.
#pragma once

#include "assets/loader/AssetLoads.h"
#include "ui/framework/making/ViewTable.h"

namespace game {

/// Loads the template at once. Absent when it isn't there.
engine::Ref<engine::GameObject> LoadViewTemplate(const ViewTable::Item& view);
/// Over frames.
std::shared_ptr<LoadAssetAsyncOperation<engine::GameObject>> LoadViewTemplateAsync(const ViewTable::Item& view);

} // namespace game
