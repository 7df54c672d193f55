/// The quests that can be advanced in this stage: a list that the player opens, and a banner for each that is done.
/// Without such quests it shows nothing.
#pragma once

#include "ui/framework/views/ViewController.h"

#include <map>

namespace engine {
class Label;
} // namespace engine

namespace game {

class AnimationPlayer;
class LoadTextureAsyncImage;
class QuestData;

/// A row for one goal of a quest.
class StageQuestHUDSubListItem : public engine::Component {
    ENGINE_CLASS(StageQuestHUDSubListItem, engine::Component)

public:
    void Set(const engine::Ref<engine::GameObject>& parent) { Owner().SetParent(parent, engine::KeepPlace::Local); }

private:
    engine::Ref<engine::Label> text;
};

/// A row for one quest.
class StageQuestHUDMainListItem : public engine::Component {
    ENGINE_CLASS(StageQuestHUDMainListItem, engine::Component)

public:
    const std::shared_ptr<QuestData>& Quest() const { return m_quest; }
    void SetData(std::shared_ptr<QuestData> quest) { m_quest = std::move(quest); }
    void SetParent(const engine::Ref<engine::GameObject>& area) { Owner().SetParent(area, engine::KeepPlace::Local); }
    bool IsCompleted() const;
    void Refresh();

private:
    engine::Ref<engine::GameObject> check;
    engine::Ref<engine::Label> text;
    engine::Ref<engine::GameObject> parentOfSubListItems;
    engine::AssetRef<engine::GameObject> subListItem;

    std::shared_ptr<QuestData> m_quest;
};

class StageQuestHUD : public ViewControllerInCommon {
    ENGINE_CLASS(StageQuestHUD, ViewControllerInCommon)

public:
    static constexpr const char* KEY_ANIMATION_NAME_DETAIL = "StageQuestHUD_Detail";
    static constexpr const char* KEY_ANIMATION_NAME_COMPLETED = "StageQuestHUD_Completed";

    void OnClickToggle();
    /// Announces the next quest that is done, unless a banner shows. False while the list is open.
    bool CheckCompletedItems();
    /// False while the list is closed.
    bool RefreshItems();
    void StopShowAndHideCompleted() { m_showAndHideCompletedCoroutine.Stop(); }

protected:
    void OnFrame() override;
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;

private:
    using Row = engine::Ref<StageQuestHUDMainListItem>;

    void GenerateItems();
    Row MakeRow(const engine::Ref<engine::GameObject>& parent) const;
    engine::Routine ShowAndHideCompleted(std::shared_ptr<QuestData> quest);
    engine::Routine OpenList();
    engine::Routine CloseList();

    engine::Ref<AnimationPlayer> animationPlayer;
    engine::Ref<engine::GameObject> parentOfMainListItems;
    engine::Ref<engine::GameObject> parentOfCompleted;
    engine::AssetRef<engine::GameObject> mainListItem;

    std::vector<Row> m_mainListItems;
    Row m_completedItem;
    std::map<std::int32_t, std::shared_ptr<QuestData>> m_completedMainListItems; // those that were announced
    bool m_firstGenerated = false;
    bool m_toggleShownOn = false; // what the button asked for
    bool m_shownOn = false;
    engine::RoutineHandle m_toggling;
    engine::RoutineHandle m_showAndHideCompletedCoroutine;
};

/// A picture that helps with the boss of a quest.
class QuestBossHelpUI : public ViewControllerInModal {
    ENGINE_CLASS(QuestBossHelpUI, ViewControllerInModal)

public:
    void ChangeImage(const std::string& rawName);
    bool TakesEachTap() const override { return true; }

protected:
    void OnCreate() override;

private:
    engine::Ref<LoadTextureAsyncImage> backgroundImage;
    std::string path;
};

} // namespace game
