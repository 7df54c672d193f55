/*
 * Controls the navigation buttons of the map screens and their focus effects. There are two ways
 * in: NavigationButtonPrefabParts passes calls on to its buttons component and does nothing while
 * there is none, and the static SetFocus finds a button by its class below a view, so a screen can
 * light one without holding a reference to it.
 */
#include "screens/stage/map/NavigationButtons.h"

#include "screens/stage/EventStageUI.h"
#include "screens/webtoon/WebToonUI.h"
#include "state/Holder.h"
#include "state/season/SeasonPassTF.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(ButtonInNavigationButtons, FIELD(selected), METHOD(SetActive), METHOD(ShowFocusEffect),
            METHOD(HideFocusEffect))
CLASS_TABLE(QuestButtonInNavigationButtons)
CLASS_TABLE(SeasonButtonInNavigationButtons)
CLASS_TABLE(SeasonComicButtonInNavigationButtons, METHOD(OnClickOpenComic))
CLASS_TABLE(NavigationButtons, NEEDED_FIELD(questButton), NEEDED_FIELD(seasonButton), FIELD(comicButton))
CLASS_TABLE(WorldMapNavigationButtons, FIELD(eventButton), FIELD(waitSeconds))
CLASS_TABLE(NavigationButtonPrefabParts, FIELD(showQuestButton), FIELD(showSeasonButton), FIELD(showSeasonComicButton),
            METHOD(ShowQuestButton), METHOD(ShowSeasonButton), METHOD(ShowComicButton), METHOD(SetShowQuestFocusEffect),
            METHOD(SetShowSeasonFocusEffect), METHOD(SetShowSeasonComicFocusEffect))

void ButtonInNavigationButtons::ShowFocusEffect() {
    Parts::Show(selected, true);
}

void ButtonInNavigationButtons::HideFocusEffect() {
    Parts::Show(selected, false);
}

// The cast isn't checked, so buttonClass has to be that of a ButtonInNavigationButtons or of a
// class derived from it. The result says whether a button was found, not whether its effect is now
// visible.
bool ButtonInNavigationButtons::SetFocus(const engine::ClassTable& buttonClass, bool show, const View& view) {
    const auto* button = static_cast<ButtonInNavigationButtons*>(
        view.Owner().FindComponentInChildren(buttonClass, engine::Search::WithInactive));
    if (button) Parts::Show(button->selected, show);
    return button != nullptr;
}

bool ButtonInNavigationButtons::SetFocus(const engine::ClassTable& buttonClass, const ViewParameters& parameters,
                                         std::string_view flag, const View& view) {
    const std::optional<bool> show = GetBoolParameter(parameters, flag);
    // The effect changes only if the parameters carry the flag and their lastUI names this view's
    // own class, so a flag that goes with another view is ignored. A flag of false is still
    // applied and hides the effect, while an absent one leaves it as it was.
    return show && GetStringParameter(parameters, "lastUI") == view.GetClass().name &&
           SetFocus(buttonClass, *show, view);
}

void SeasonComicButtonInNavigationButtons::OnClickOpenComic() {
    // Stops an opening that is still under way, so that a second click doesn't leave two running.
    m_playWebtoon.Stop();
    m_playWebtoon = StartRoutine(WebToonUI::OpenSeasonComic());
}

void NavigationButtons::ShowSeasonButton(bool show) {
    // Without a season holder the button keeps its present state, even when show is false. With
    // one, a request to show it counts only while a season is running.
    if (const engine::Ref<SeasonPassTF> seasons = FindHolder<SeasonPassTF>())
        seasonButton->SetActive(show && seasons->IsSeasonRunning());
}

void NavigationButtons::ShowComicButton(bool show) {
    if (comicButton) comicButton->SetActive(false);
}

void NavigationButtons::ShowComicFocusEffect() {
    if (comicButton) comicButton->ShowFocusEffect();
}

void WorldMapNavigationButtons::OnEnable() {
    // Hidden before the check starts, so a button left visible from the last time the object was
    // enabled isn't on show at the beginning.
    Parts::Show(eventButton, false);
    ShowSeasonButton(true);
    m_check = StartRoutine(EventStageButton::Check(eventButton, waitSeconds));
}

bool NavigationButtonPrefabParts::OnCreateParts() {
    // The flags from the template count once, at creation. Later calls such as those by the
    // stage's type replace their effect without changing the flags.
    ShowQuestButton(showQuestButton);
    ShowSeasonButton(showSeasonButton);
    ShowComicButton(false);
    return true;
}

void NavigationButtonPrefabParts::ShowQuestButton(bool show) {
    if (const auto buttons = PartsComponent()) buttons->ShowQuestButton(show);
}

void NavigationButtonPrefabParts::ShowSeasonButton(bool show) {
    if (const auto buttons = PartsComponent()) buttons->ShowSeasonButton(show);
}

void NavigationButtonPrefabParts::ShowComicButton(bool show) {
    if (const auto buttons = PartsComponent()) buttons->ShowComicButton(show);
}

void NavigationButtonPrefabParts::SetShowQuestFocusEffect(bool show) {
    // A false is ignored here, so this can light the effect but not put it out. HideFocusEffect
    // does that on the button itself. The season and comic versions below follow the same rule.
    if (const auto buttons = PartsComponent(); buttons && show) buttons->ShowFocusEffect();
}

void NavigationButtonPrefabParts::SetShowSeasonFocusEffect(bool show) {
    if (const auto buttons = PartsComponent(); buttons && show) buttons->ShowSeasonFocusEffect();
}

void NavigationButtonPrefabParts::SetShowSeasonComicFocusEffect(bool show) {
    if (const auto buttons = PartsComponent(); buttons && show) buttons->ShowComicFocusEffect();
}

} // namespace game
