/// Makes views from their templates. Screens use CreateUIView.h and deep links; this is for those who make whole paths
/// of views, and for pools.
#pragma once

#include "core/ComponentEx.h"
#include "core/ComponentSingleton.h"
#include "ui/framework/making/ViewTable.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

class ViewControllerMaker : public ComponentEx, public ComponentSingleton<ViewControllerMaker> {
    ENGINE_CLASS(ViewControllerMaker, ComponentEx)

public:
    using ViewMade = std::function<void(const engine::Ref<View>&)>;
    using ViewsMade = std::function<void(const std::vector<engine::Ref<ViewController>>&)>;

    /// Absent when the template is missing or has no such component.
    engine::Ref<View> CreateUIView(const ViewTable::Item& item, const engine::ClassTable& viewClass);
    /// Waits for its turn, and calls back with a hidden view or an absent one.
    engine::Routine CreateUIViewAsync(ViewTable::Item item, const engine::ClassTable& viewClass,
                                      LoadingManager::Object loadingObject, ViewMade callback);
    engine::Routine CreateUIViewAsync(engine::Ref<engine::GameObject> templateObject,
                                      const engine::ClassTable& viewClass, ViewMade callback);

    /// Makes and opens a path of views on the stack of the first; only the last is shown. Names that no table knows are
    /// logged and passed over.
    void CreateUIViews(const ViewControllerDataList& data, const ViewParameters& parameters, Tween tween,
                       PushPlace place, ViewsMade callback = {});
    engine::Routine CreateUIViewsAsync(ViewControllerDataList data, ViewParameters parameters, Tween tween,
                                       PushPlace place, LoadingManager::Object loadingObject, ViewsMade callback = {});

protected:
    void OnCreate() override;

private:
    class Turn;

    bool m_creating = false;
};

} // namespace game
