/*
 * Puts texts from the table into titles and picks the bar that is shown. The holders pass calls on
 * to the component they hold, and give it their own settings in `OnCreateParts`. There the shared
 * base sets the title first, then each holder adds its bar type or second text.
 */
#include "ui/framework/widgets/TopTitle.h"

#include "core/scene/SceneObjects.h"
#include "tables/localize/LocalizeText.h"

namespace game {

ENUM_TABLE(TopTitleBar::BarType, MEMBER(Normal), MEMBER(Simple))
CLASS_TABLE(TopTitle, NEEDED_FIELD(titleText))
CLASS_TABLE(TopTitleBar, FIELD(barObjects))
CLASS_TABLE(TopTitleScroll, NEEDED_FIELD(contentText))
CLASS_TABLE(TopTitleBarPrefabParts, FIELD(title), FIELD(barType))
CLASS_TABLE(TopTitleScrollPrefabParts, FIELD(title), FIELD(contentTitle))

namespace {

bool ShowText(const engine::Ref<LocalizeText>& label, const std::string& id) {
    // An empty id leaves the label's present text in place instead of clearing it.
    if (id.empty()) return false;
    label->SetTextByTableID(id);
    return true;
}

} // namespace

bool TopTitle::SetTitleByTableID(const std::string& title) {
    return ShowText(titleText, title);
}

bool TopTitleScroll::SetContentTitleByTableID(const std::string& title) {
    return ShowText(contentText, title);
}

void TopTitleBar::SetBarType(BarType barType) {
    // The type serves as an index: `Simple` is 1, so the second object is shown and the others are
    // hidden. A type past the end of the list hides them all.
    for (size_t type = 0; type < barObjects.size(); ++type)
        SundriesFunc::SetActive(barObjects[type], type == static_cast<size_t>(barType));
}

void TopTitleBarPrefabParts::SetBarType(TopTitleBar::BarType type) {
    // Passed over while there is no bar.
    if (const engine::Ref<TopTitleBar> parts = PartsComponent()) parts->SetBarType(type);
}

bool TopTitleBarPrefabParts::OnCreateParts() {
    TopTitlePrefabParts::OnCreateParts();
    SetBarType(barType);
    return true;
}

bool TopTitleScrollPrefabParts::SetContentTitleByTableID(const std::string& id) {
    const engine::Ref<TopTitleScroll> parts = PartsComponent();
    return parts && parts->SetContentTitleByTableID(id);
}

bool TopTitleScrollPrefabParts::OnCreateParts() {
    TopTitlePrefabParts::OnCreateParts();
    // An empty `contentTitle` leaves the text that the label already has; the result doesn't
    // matter here.
    SetContentTitleByTableID(contentTitle);
    return true;
}

} // namespace game
