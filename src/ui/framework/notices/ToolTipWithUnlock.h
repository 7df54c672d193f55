/// Says of a locked part how to get it: by a quest, for a price, or in some way of its own.
#pragma once

#include "tables/TableEnum.h"
#include "ui/framework/notices/ToolTip.h"

namespace game {

class SetByItem;

class ToolTipWithUnlock : public ToolTip {
    ENGINE_CLASS(ToolTipWithUnlock, ToolTip)

public:
    struct Unlock {
        TableEnum::unlockType unlockType = TableEnum::unlockType::NONE;
        std::int32_t value1 = 0; ///< The quest, the item that it costs, or the number of its own text.
        std::int32_t value2 = 0; ///< How many of the item.
    };

    static engine::Ref<ToolTipWithUnlock> OpenMine(const TargetRef& targetObject, std::string_view title,
                                                   std::string_view desc, const Unlock& unlock,
                                                   std::string_view topTitleStr = {},
                                                   std::string_view questCountStr = {});
    /// False when none is open.
    static bool CloseToolTip();

    void SetUnlockDescription(const Unlock& unlock);

private:
    engine::Ref<engine::GameObject> priceRoot;
    engine::Ref<engine::GameObject> unlockUIRoot;
    engine::Ref<engine::GameObject> questRoot;
    engine::Ref<LocalizeText> unlockPriceValueDesc;
    engine::Ref<SetByItem> setByItem;
    engine::Ref<LocalizeText> unlockQuestDesc;
    engine::Ref<LocalizeText> topTitle;
    engine::Ref<LocalizeText> questCountDesc;
};

} // namespace game
