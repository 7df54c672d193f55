/// What the inventory tells about a kind of medal: its story, and the way to its page in the collection.
#pragma once

#include "ui/framework/views/View.h"
#include "ui/parts/families/ItemFamilies.h"

namespace engine {
class ClipPlayer;
}

namespace game {

class LocalizeText;

/// Borrows the screen's model for as long as it shows.
class InventoryStory : public View {
    ENGINE_CLASS(InventoryStory, View)

public:
    void SetStory(std::int32_t characterID);
    /// Another medal stands beside it now, whose story is told if one is.
    void Follow(std::shared_ptr<MyMedalData> medal);

protected:
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDidDisappear(bool last) override;

private:
    engine::Ref<LocalizeText> storyText;
    engine::Ref<engine::GameObject> modelRoot;
    engine::Ref<engine::GameObject> model;
    engine::Ref<engine::ClipPlayer> animationForStory;

    engine::Ref<engine::GameObject> m_lastParent;
};

class OpenAndCloseStory : public DoSomethingByCharacter {
    ENGINE_CLASS(OpenAndCloseStory, DoSomethingByCharacter)

public:
    using Base::Do;
    void Do(RecordRef characterData) override;
    void Close() { story->Hide(); }

private:
    engine::Ref<InventoryStory> story;
};

class MoveToDictionary : public DoSomethingByMedal {
    ENGINE_CLASS(MoveToDictionary, DoSomethingByMedal)

public:
    using Base::Do;
    void Do(RecordRef medalData) override;
};

} // namespace game
