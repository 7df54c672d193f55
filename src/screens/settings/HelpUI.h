/// The help: a list of topics, and a panel that writes one of them out. A topic is two texts, "HELP_INDEX_07" and
/// "HELP_CONTENTS_07"; the list ends at the first number that has no title.
#pragma once

#include "ui/components/lists/GridList.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class DialogTextPrefabParts;
class LocalizeText;

struct HelpViewItem : ComponentItemData {
    std::string_view prefix() const override { return "HelpViewItem"; }

    std::string titleStrKey;
    std::string descStrKey; ///< The text itself, already looked up.
};

class HelpItems : public GridList<HelpViewItem> {
    ENGINE_CLASS(HelpItems, GridList<HelpViewItem>)

public:
    using ViewItem = HelpViewItem;

    static constexpr const char* TITLE_KEY = "HELP_INDEX_{0:D2}";
    static constexpr const char* DESC_KEY = "HELP_CONTENTS_{0:D2}";
    /// Topics have numbers below it.
    static constexpr int MAX_ITEM_COUNT = 99;

protected:
    void OnCreate() override;

private:
    void SetHelpItems();
};

/// The cell of a topic.
class HelpItem : public SetToAllComponentItemDataComponentsWithType<HelpViewItem> {
    ENGINE_CLASS(HelpItem, SetToAllComponentItemDataComponentsWithType<HelpViewItem>)

protected:
    bool Set() override;

private:
    engine::Ref<LocalizeText> itemText;
};

class HelpDescription : public View {
    ENGINE_CLASS(HelpDescription, View)

public:
    /// For the list's `onClickView`.
    void SetData(int index, std::shared_ptr<HelpViewItem> viewData);
    /// For the panel's own button.
    void OnClickHide() { Hide(); }

protected:
    void OnViewWillAppear(bool first) override;
    void OnDestroy() override;

private:
    engine::Ref<LocalizeText> titleText;
    engine::Ref<DialogTextPrefabParts> dialogPrefabParts;

    std::string m_strKey;
    engine::RoutineHandle m_writing;
};

class HelpUI : public ViewControllerInMain {
    ENGINE_CLASS(HelpUI, ViewControllerInMain)

public:
    /// Closes an open topic first.
    void OnBackPressed(bool pressed) override;

private:
    engine::Ref<View> helpDescription;
};

} // namespace game
