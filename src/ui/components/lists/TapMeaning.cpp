#include "ui/components/lists/TapMeaning.h"

#include "ui/components/lists/ListItemView.h"
#include "ui/framework/making/CloseViewController.h"

namespace game {

namespace {

/// A view that still comes up hasn't been seen, so two quick taps don't open and close it.
bool IsInViewForEachTap(const engine::GameObject& object) {
    const auto view = object.GetComponentInParents<ViewController>();
    return view && view->IsShown() && view->TakesEachTap();
}

} // namespace

engine::Taps::Meaning TapMeaningOf(const engine::GameObject& object) {
    if (object.GetComponent<CloseViewController>())
        return {.name = object.Name(), .takesEachTap = IsInViewForEachTap(object)};
    std::string part;
    for (const engine::GameObject* at = &object; at; at = at->Parent().Get()) {
        part += at->Name() + "/";
        const auto cell = at->GetComponent<ListItemView>();
        if (!cell || !cell->Data()) continue;
        // What a cell leads to is a choice in any view.
        const std::string identity = cell->Data()->Identity();
        return identity.empty() ? engine::Taps::Meaning{.filling = cell->Data()}
                                : engine::Taps::Meaning{.name = part + identity};
    }
    return {.takesEachTap = IsInViewForEachTap(object)};
}

} // namespace game
