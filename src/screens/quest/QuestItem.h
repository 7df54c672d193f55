/// The cells of the quest screen. Their parts show the record; the cells themselves only take care of their size.
#pragma once

#include "ui/parts/common/QuestIcons.h"
#include "ui/parts/families/QuestParts.h"
#include "ui/parts/stages/WantedDungeonParts.h"

#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/Layout.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace game {

/// A cell whose texts stand in a vertical layout, so that a list can measure how much higher it must be for a record.
template <class Broadcaster>
class CellWithGrowingText : public Broadcaster {
public:
    /// As its template has it.
    float firstHeight() const { return m_firstHeight; }
    float GetHeightOfText() const {
        return verticalLayoutGroup ? engine::Layout::PreferredSize(*verticalLayoutGroup, engine::Axis::Vertical) : 0.0f;
    }
    /// False, and nothing changed, for 0.
    bool SetViewWidth(std::int32_t width) {
        if (width == 0) return false;
        engine::CanvasRect::Of(this->Owner()).SetSize(engine::Axis::Horizontal, static_cast<float>(width));
        return true;
    }

protected:
    void OnCreate() override {
        Broadcaster::OnCreate();
        // A cell that comes from its pool has the height of its last record.
        if (m_firstHeight == 0.0f) m_firstHeight = engine::CanvasRect::Of(this->Owner()).Height();
    }

    engine::Ref<engine::CanvasRect> verticalLayoutGroup;

private:
    float m_firstHeight = 0.0f;
};

class QuestItem : public CellWithGrowingText<SetToAllQuestComponents> {
    ENGINE_CLASS(QuestItem, CellWithGrowingText<SetToAllQuestComponents>)

public:
    /// An object that is there only with the quest's story, or only without it.
    struct ShowOrHide {
        ENGINE_RECORD(ShowOrHide)
        engine::Ref<engine::GameObject> m_Object;
        bool m_Show = false;
    };

    using SetToAllQuestComponents::Set;
    bool Set() override;

    /// For triggers.
    bool IsMainQuest() const;
    /// For templates that bind it. Only the list decides whether a story shows.
    void OnClickShowDetail() {}

protected:
    void OnCreate() override;

private:
    void ShowStory(bool show);

    std::vector<ShowOrHide> showOrHide;
};

class QuestItem_Wanted : public CellWithGrowingText<SetToAllWantedDungeonComponents> {
    ENGINE_CLASS(QuestItem_Wanted, CellWithGrowingText<SetToAllWantedDungeonComponents>)

public:
    /// Leads to the dungeon's world, while it is open.
    void OnClickMoveDirect();
    void OnClickFriendProfile();
};

class QuestIconsPrefabParts : public PrefabPartsWithType<QuestIcons> {
    ENGINE_CLASS(QuestIconsPrefabParts, PrefabPartsWithType<QuestIcons>)

protected:
    bool OnCreateParts() override;

private:
    float pivotX = 0.5f; // towards which side the row grows: 1 is the right
    bool playAnimation = true;
};

} // namespace game
