/// The diary's chapters, and what the guide says above them.
#pragma once

#include "net/http/Listening.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"

namespace game {

class LocalizeText;
struct THDialogLibrary;

struct DialogReplayChapter : ComponentItemData {
    std::string_view prefix() const override { return "DialogReplayItem"; }

    const THDialogLibrary* firstStepData = nullptr; ///< Its quest opens the chapter.
    const THDialogLibrary* lastStepData = nullptr;  ///< It names the chapter's reward.
};

/// A grid of the diary that hears the server's replies.
template <class T>
class DialogReplayList : public Listening<GridList<T>> {
public:
    using ViewItem = T;

protected:
    void OnDestroy() override {
        itemData.clear();
        Listening<GridList<T>>::OnDestroy();
    }

    typename GridList<T>::ItemList itemData;
};

class DialogReplayChapterItems : public DialogReplayList<DialogReplayChapter> {
    ENGINE_CLASS(DialogReplayChapterItems, DialogReplayList<DialogReplayChapter>)

public:
    /// A chapter begins at each row of the table whose number is higher than all before.
    void SetData();
    void SetItemUI() { SetItems(itemData, ShowItems::Now, Tween::Yes); }
    /// The guide tells whether a reward is waiting.
    void CheckReward();

private:
    void OnReceiveQuestReward();

    engine::Ref<LocalizeText> hushelMessage;
};

class DialogReplayChapterItem : public SetToAllComponentItemDataComponentsWithType<DialogReplayChapter> {
    ENGINE_CLASS(DialogReplayChapterItem, SetToAllComponentItemDataComponentsWithType<DialogReplayChapter>)

protected:
    bool Set() override;

private:
    engine::Ref<LocalizeText> contentText;
    engine::Ref<engine::GameObject> clearSignPanel;
    engine::Ref<engine::GameObject> lockUI;
};

} // namespace game
