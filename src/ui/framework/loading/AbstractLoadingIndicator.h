/// An indicator that stays up as long as anybody needs it. Reached through LoadingManager.
#pragma once

#include "ui/framework/manager/EventSystemLayer.h"
#include "ui/framework/views/View.h"

#include <map>

namespace game {

class AbstractLoadingIndicator : public View {
    ENGINE_CLASS(AbstractLoadingIndicator, View)

public:
    using View::Hide;
    using View::Show;

    // Callbacks are called once for sure: when it has appeared or gone, or as soon as something else becomes of it.

    /// True when nobody needed it before.
    bool Show(std::string_view name, Action onViewDidAppear);
    /// True when nobody needs it any more.
    bool Hide(std::string_view name, Action onViewDidDisappear);
    /// True when somebody needs it, who doesn't see it from now on.
    bool AddInvisible(std::string_view name);
    /// True when it is seen again.
    bool RemoveInvisible(std::string_view name);
    /// Forgets everybody who needs it; those who want it out of sight stay.
    void ResetView();

    /// How many names need it.
    size_t loadingCount() const { return m_Counts.size(); }
    size_t invisibleCount() const { return m_InvisibleCounts.size(); }

    virtual UI::EventSystemLayer eventSystemLayer() const = 0;

protected:
    void SetEnableTouch(bool enable);

    void OnDisable() override;
    void OnViewDestroy() override;

private:
    using Counts = std::map<std::string, int, std::less<>>;
    static void Take(Counts& counts, std::string_view name);
    static void GiveBack(Counts& counts, std::string_view name);

    void Appear(Action callback);
    void Disappear(Tween tween, Action callback);
    void CallOwed() { std::exchange(m_owed, {})(); }

    bool withTween = false;

    Counts m_Counts;
    Counts m_InvisibleCounts;
    Action m_owed; // by the appearing or disappearing that is under way
};

} // namespace game
