/// Marks a button without blocking anything: an effect lies over it, and it may swing to and fro.
#pragma once

#include "core/ComponentEx.h"
#include "engine/math/Curve.h"
#include "engine/math/Vector2.h"

#include <string>

namespace engine {
class Button;
class CanvasRect;
} // namespace engine

namespace game {

class FreeList;
class HighlightButtonList;
class ListItemView;

struct HighlightLook {
    std::string effectName = {}; ///< an asset path; empty for no effect
    engine::Vector2 offset = {};
    engine::Vector2 size = {};  ///< the effect's scale is one more than this
    float duration = 0.0f;      ///< how long one swing takes, in real seconds
    engine::Curve curve = {};   ///< without keys nothing moves
    engine::Vector2 angle = {}; ///< the two ends of the swing, in either order
};

/// It is added to the button's object, and takes all that it brought along when it is destroyed.
class HighlightButtonComponent : public ComponentEx {
    ENGINE_CLASS(HighlightButtonComponent, ComponentEx)

public:
    struct Attached {
        engine::Ref<HighlightButtonComponent> highlight;
        engine::Ref<HighlightButtonList> list; ///< for a button in a cell of a free list
    };

    static Attached AttachHighlight(engine::Button& button, const HighlightLook& look);

    void Initialize(const HighlightLook& look);
    /// Ends effect and swing, and its carrier in a list.
    void Clear();
    /// Takes the highlight off this cell. The list puts it on the cell that shows the record next.
    void LeaveCell();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override { Clear(); }

private:
    friend class HighlightButtonList;

    void CreateEffect(const HighlightLook& look);
    void RestoreRotation();

    engine::Ref<engine::CanvasRect> rectTrans;
    float duration = 0.0f;
    float minimumAngle = 0.0f;
    float maximumAngle = 0.0f;
    float length = 0.0f;
    double startTime = 0.0;
    engine::Quaternion oriQuaternion;
    engine::Curve curve;
    engine::Ref<engine::GameObject> effectInst;
    bool isInitialize = false; // the resting rotation was taken
    engine::Ref<HighlightButtonList> m_carrier;
};

/// On a free list: carries the highlight of one record from cell to cell, as the list uses its cells again. Each record
/// with a highlight has its own.
class HighlightButtonList : public ComponentEx {
    ENGINE_CLASS(HighlightButtonList, ComponentEx)

public:
    /// `hierarchyName` is the path from a cell to the button; empty for a cell that is the button.
    static engine::Ref<HighlightButtonList> AttachHighlight(FreeList& listBase, std::int32_t baseKey,
                                                            std::string hierarchyName, const HighlightLook& look);
    /// The carrier for that button of that record; absent without a highlight.
    static engine::Ref<HighlightButtonList> GetHighlightButtonList(const FreeList& listBase, std::int32_t baseKey,
                                                                   std::string_view hierarchyName);

    /// What it has put on its record's cell; absent while that is out of sight.
    engine::Ref<HighlightButtonComponent> Carried() const;
    /// Whether it ends when the button is pressed. The press may fill the list anew, and take the highlight itself away
    /// before that hears of it.
    void SetEndsAtPress(engine::GameObject& button, bool ends);

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void End() { engine::DestroyNow(this); }
    void OnRefreshItem(bool added, engine::Ref<ListItemView> cell);
    void Carry(engine::GameObject& button);

    engine::Ref<FreeList> listBase;
    HighlightLook m_look;
    std::string hierarchyName;
    std::int32_t listItemBaseKey = 0;
    std::vector<engine::Ref<HighlightButtonComponent>> m_carried; // no action knows of these
};

} // namespace game
