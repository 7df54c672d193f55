/// The screen of the boards that reward each day's visit, with a tab for each.
#pragma once

#include "state/season/AttendanceTF.h"
#include "ui/components/tabs/TabView.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/Pieces.h"

namespace engine {
class ScrollView;
} // namespace engine

namespace game {

class AttendanceContents;
class NewMarkPrefabParts;
class PairTransformIcon;

/// Which template shows a kind of board.
struct AttendanceTemplate {
    ENGINE_RECORD(AttendanceTemplate)

    /// The first that fits; absent for none.
    static engine::Ref<engine::GameObject> For(const AttendanceInfo& board,
                                               const std::vector<AttendanceTemplate>& templates);

    AttendanceTF::AttendancePrefabType type{};
    engine::AssetRef<engine::GameObject> prefab;
};

class AttendanceTab : public engine::Component {
    ENGINE_CLASS(AttendanceTab, engine::Component)

public:
    using ClickCallback = ActionWith<engine::Ref<engine::GameObject>>;

    void Set(AttendanceTF::BoardRef info, const engine::Ref<engine::GameObject>& contentsTemplate,
             ClickCallback onClick);
    /// Its panel is made when it is first selected.
    void SetContents(engine::ScrollView& scroll, bool selected);
    void OnClickTab(engine::Ref<engine::GameObject> tab);
    const AttendanceTF::BoardRef& board() const { return attendanceInfo; }

protected:
    void OnDestroy() override;

private:
    Parts::TextRef titleText;
    engine::Ref<LoadSpriteInSpriteAtlasImage> iconImage;
    engine::Ref<PairTransformIcon> toggle;
    engine::Ref<NewMarkPrefabParts> newMark;

    engine::AssetRef<engine::GameObject> m_contentsTemplate;
    engine::Ref<AttendanceContents> contentsComponent;
    ClickCallback onClickCallback;
    AttendanceTF::BoardRef attendanceInfo;
};

class AttendanceTabView : public TabView {
    ENGINE_CLASS(AttendanceTabView, TabView)

public:
    void Set(const std::vector<AttendanceTF::BoardRef>& boards);
    void DestroyTabs();
    /// Null while no tab is selected.
    AttendanceTF::BoardRef selectedBoard() const;

protected:
    void SetContent(std::int32_t index, bool selected) override;

private:
    engine::Ref<engine::ScrollView> contentsScrollRect;
    engine::AssetRef<engine::GameObject> tabTemplate;
    std::vector<AttendanceTemplate> contentsTemplates;
    Parts::ObjectRef emptyView; // shown without any board
    std::vector<engine::Ref<AttendanceTab>> tabList;
};

class AttendanceUI : public ViewControllerInMain {
    ENGINE_CLASS(AttendanceUI, ViewControllerInMain)

public:
    /// "tabIndex" counts from 1.
    void SetParameters(const ViewParameters& parameters) override;

protected:
    void OnViewDidAppear(bool first) override;
    void OnViewDestroy() override;

private:
    void ShowBoards();

    engine::Ref<AttendanceTabView> tabView;
    std::int32_t firstIndex = 0;
};

} // namespace game
