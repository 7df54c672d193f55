/// Lists the places where an item or medal can be got, and takes the player there.
#pragma once

#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"
#include "ui/parts/popups/MoveButton.h"

namespace game {
struct THObtain;
}

namespace game::Parts::BaseItems {

class ObtainInfoButton : public SetByBaseItem {
    LEAF_PART(ObtainInfoButton, SetByBaseItem)

public:
    class ObtainMoveData : public MoveButtonViewData {
    public:
        struct Link {
            std::string scene;
            std::string deepLink;
        };

        ObtainMoveData(ObjectRef buttonObject, const THObtain& obtain);

        std::string_view prefix() const override { return "ObtainMoveData"; }
        void Invoke() override { Move(); }
        void InvokeImpossible() override { ShowMessageAlarm(); }
        /// The rule's link for the kind of place, with the row's values in it.
        Link ConvertDeepLink() const;

    private:
        void Move() const;
        void ShowMessageAlarm() const;

        ObjectRef m_buttonObject;
        const THObtain* m_obtain;
    };
    using Routes = std::vector<std::shared_ptr<MoveButtonViewData>>;

    void OnClick();
    /// In the table's order, with one stage for each area: the one that the area's quest is at, or else the first.
    Routes GetItems() const;

private:
    bool Matches(const THObtain& row) const;
    static bool IsActiveStage(std::int32_t stageID, std::int32_t areaID);

    std::shared_ptr<BaseItemData> m_obtainItemData;
    std::optional<Routes> m_moveData; // from the first click to the next record
};

} // namespace game::Parts::BaseItems
