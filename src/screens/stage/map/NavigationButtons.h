/// The row of shortcuts on the map screens: quests, the season pass and its comic. Each has a mark that points the
/// player at it.
#pragma once

#include "ui/framework/views/ViewParameters.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace game {

class ButtonInNavigationButtons : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(ButtonInNavigationButtons, BindFiendsByViewTableEditor)

public:
    void SetActive(bool active) { Owner().SetActive(active); }
    void ShowFocusEffect();
    void HideFocusEffect();

protected:
    /// False when the view has no such button.
    static bool SetFocus(const engine::ClassTable& buttonClass, bool show, const View& view);
    /// A link passes its parameters to every view on its path, so it names the one that it means as "lastUI".
    static bool SetFocus(const engine::ClassTable& buttonClass, const ViewParameters& parameters, std::string_view flag,
                         const View& view);

private:
    engine::Ref<engine::GameObject> selected;
};

class QuestButtonInNavigationButtons : public ButtonInNavigationButtons {
    ENGINE_CLASS(QuestButtonInNavigationButtons, ButtonInNavigationButtons)

public:
    static bool SetShowQuestFocusEffect(bool show, const View& view) { return SetFocus(Class(), show, view); }
    static bool SetShowQuestFocusEffect(const ViewParameters& parameters, const View& view) {
        return SetFocus(Class(), parameters, "showQuestFocusEffect", view);
    }
};

class SeasonButtonInNavigationButtons : public ButtonInNavigationButtons {
    ENGINE_CLASS(SeasonButtonInNavigationButtons, ButtonInNavigationButtons)

public:
    static bool SetShowQuestFocusEffect(bool show, const View& view) { return SetFocus(Class(), show, view); }
    static bool SetShowQuestFocusEffect(const ViewParameters& parameters, const View& view) {
        return SetFocus(Class(), parameters, "showSeasonFocusEffect", view);
    }
};

class SeasonComicButtonInNavigationButtons : public ButtonInNavigationButtons {
    ENGINE_CLASS(SeasonComicButtonInNavigationButtons, ButtonInNavigationButtons)

public:
    static bool SetShowSeasonComicFocusEffect(bool show, const View& view) { return SetFocus(Class(), show, view); }
    static bool SetShowQuestFocusEffect(const ViewParameters& parameters, const View& view) {
        return SetFocus(Class(), parameters, "showSeasonComicFocusEffect", view);
    }

    void OnClickOpenComic();

private:
    engine::RoutineHandle m_playWebtoon;
};

class NavigationButtons : public engine::Component {
    ENGINE_CLASS(NavigationButtons, engine::Component)

public:
    void ShowQuestButton(bool show) { questButton->SetActive(show); }
    /// The season's button shows only while a season runs.
    void ShowSeasonButton(bool show);
    /// The comic is out of the row: its button hides either way.
    void ShowComicButton(bool show);

    void ShowFocusEffect() { questButton->ShowFocusEffect(); }
    void ShowSeasonFocusEffect() { seasonButton->ShowFocusEffect(); }
    void ShowComicFocusEffect();

private:
    engine::Ref<QuestButtonInNavigationButtons> questButton;
    engine::Ref<SeasonButtonInNavigationButtons> seasonButton;
    engine::Ref<SeasonComicButtonInNavigationButtons> comicButton;
};

/// Also has the way to the event stages, which shows if there are any when the row is enabled.
class WorldMapNavigationButtons : public NavigationButtons {
    ENGINE_CLASS(WorldMapNavigationButtons, NavigationButtons)

protected:
    void OnEnable() override;
    void OnDisable() override { m_check.Stop(); }

private:
    engine::Ref<engine::GameObject> eventButton;
    float waitSeconds = 1.0f;

    engine::RoutineHandle m_check;
};

class NavigationButtonPrefabParts : public PrefabPartsWithType<NavigationButtons> {
    ENGINE_CLASS(NavigationButtonPrefabParts, PrefabPartsWithType<NavigationButtons>)

public:
    void ShowQuestButton(bool show);
    void ShowSeasonButton(bool show);
    void ShowComicButton(bool show);

    // These light a mark; none puts one out.

    void SetShowQuestFocusEffect(bool show);
    void SetShowSeasonFocusEffect(bool show);
    void SetShowSeasonComicFocusEffect(bool show);

protected:
    bool OnCreateParts() override;

private:
    bool showQuestButton = false;
    bool showSeasonButton = false;
    bool showSeasonComicButton = false; // templates have it, but see ShowComicButton
};

} // namespace game
