/// Makes views from their templates. Screens use CreateUIView.h and deep links; this is for those who make whole paths
/// of views, and for lists.
#pragma once

#include "core/ComponentEx.h"
#include "core/ComponentSingleton.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/making/ViewTable.h"
#include "ui/framework/views/ViewControllerStack.h"

namespace game {

/// Views that are made over frames wait for one another. They stand hidden below the maker until they are opened.
class ViewControllerMaker : public ComponentEx, public ComponentSingleton<ViewControllerMaker> {
    ENGINE_CLASS(ViewControllerMaker, ComponentEx)

public:
    using ViewMade = std::function<void(const engine::Ref<View>&)>;
    using ViewsMade = std::function<void(const std::vector<engine::Ref<ViewController>>&)>;

    /// Absent when the template is missing or has no such component. The caller places it.
    engine::Ref<View> CreateUIView(const ViewTable::Item& item, const engine::ClassTable& viewClass);
    /// Calls back with a hidden view or an absent one, and ends when the next one may be made. A view whose scene has
    /// ended meanwhile is absent, or it would open in the next one.
    engine::Routine CreateUIViewAsync(ViewTable::Item item, const engine::ClassTable& viewClass,
                                      LoadingManager::Object loadingObject, ViewMade callback);
    engine::Routine CreateUIViewAsync(engine::Ref<engine::GameObject> templateObject,
                                      const engine::ClassTable& viewClass, ViewMade callback);

    /// Makes and opens a path of views on the stack of the first; only the last is shown. A view may show the next name
    /// as a part of itself. Names that no table knows are logged and passed over.
    void CreateUIViews(const ViewControllerDataList& data, const ViewParameters& parameters, Tween tween,
                       PushPlace place, const ViewsMade& callback = {});
    /// Ends when the last has appeared. Nothing opens when the scene has ended meanwhile.
    engine::Routine CreateUIViewsAsync(ViewControllerDataList data, ViewParameters parameters, Tween tween,
                                       PushPlace place, LoadingManager::Object loadingObject, ViewsMade callback = {});

    /// Whether a view is being made over frames, so that the next one would have to wait.
    bool creating() const { return m_creating; }
    /// Ends what was made for the scene and isn't open yet.
    void DestroyUnopened();
    /// Keeps a view that was just made out of sight until it is opened. None of its steps run.
    void Park(const engine::Ref<View>& view);

protected:
    void OnCreate() override;

private:
    bool m_creating = false;
};

} // namespace game
