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

    /// True when nobody needed it before.
    bool Show(std::string_view name, Action onViewDidAppear);
    /// True when nobody needs it any more.
    bool Hide(std::string_view name, Action onViewDidDisappear);
    bool AddInvisible(std::string_view name);
    bool RemoveInvisible(std::string_view name);
    /// Forgets everybody who needs it; those who want it out of sight stay.
    void ResetView();

    /// How many names need it.
    size_t loadingCount() const { return m_Counts.size(); }
    size_t invisibleCount() const { return m_InvisibleCounts.size(); }

    virtual UI::EventSystemLayer eventSystemLayer() const = 0;

protected:
    void SetEnableTouch(bool enable);

private:
    using Counts = std::map<std::string, int, std::less<>>;

    bool withTween = false;

    Counts m_Counts;
    Counts m_InvisibleCounts;
};

} // namespace game
