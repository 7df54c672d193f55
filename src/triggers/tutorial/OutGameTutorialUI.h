/// The popup that explains a feature in a few pages of title, picture and text.
#pragma once

#include "tables/TableEnum.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class RawImage;
}

namespace game {

class InteractableOrNotButton;
class LocalizeText;
class PageIndicator;
struct THTutorial;

/// A template may leave out any part.
class OutGameTutorialUI : public ViewControllerInModal {
    ENGINE_CLASS(OutGameTutorialUI, ViewControllerInModal)

public:
    using TutorialScene = TableEnum::TutorialScene;

    void Open(Tween tween = Tween::Yes, ShowNow show = ShowNow::Yes) override;
    /// `onCloseView` also runs when the view can't be made.
    static engine::Routine Open(TutorialScene tutorialScene, std::int32_t contentsID, Action onCloseView);

    /// Closes the view when the table has no such pages: at once, or else as soon as it is opened.
    void Init(TutorialScene tutorialScene, std::int32_t contentsID);
    void SetPage(int index);
    /// Marks the pages as seen.
    void Close(Tween tween = Tween::Yes) override;

    void OnClickNext();
    void OnClickPrev();
    void OnClickClose() { Close(Tween::Yes); }
    bool TakesEachTap() const override { return true; }

    // For triggers. The values that the first three setters get don't count.

    static bool IsSeenTagTutorial();
    static bool IsSeenShowSkillInfoTutorial();
    static bool IsSeenWeeklyBoss();
    void SetOpenByTagTutorial(bool);
    void SetOpenByShowSkillInfoTutorial(bool);
    void SetOpenByWeeklyBoss(bool);
    /// Opens another popup, for the scene of that number.
    void SetOpenByTrigger(std::int32_t tutorialScene);

protected:
    void OnViewDestroy() override;

private:
    int lastPageIndex() const { return std::max(0, static_cast<int>(tutorialList.size()) - 1); }

    engine::Ref<PageIndicator> pageIndicator;
    engine::Ref<LocalizeText> title;
    engine::Ref<LocalizeText> description;
    engine::Ref<engine::RawImage> rawImage;
    engine::Ref<InteractableOrNotButton> prevButton;
    engine::Ref<engine::GameObject> nextButton;
    engine::Ref<engine::GameObject> closeButton;

    std::vector<const THTutorial*> tutorialList; // in the order of their steps
    int curPageIndex = 0;
    bool m_closesWhenOpened = false;
};

} // namespace game
