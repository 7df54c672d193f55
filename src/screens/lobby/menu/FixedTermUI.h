/// Lists the abilities that the account has for a time, with what is left of it.
#pragma once

#include "records/server/UserRecords.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class LocalizeText;
class RemainingTimeText;

class FixedTermUI : public ViewControllerInMain {
    ENGINE_CLASS(FixedTermUI, ViewControllerInMain)
};

class FixedTermItems : public GridList<PeriodSkillInfo> {
    ENGINE_CLASS(FixedTermItems, GridList<PeriodSkillInfo>)

public:
    using GridList::SetItems;
    /// Shows the effects in force; the one that lasts longest comes first.
    void SetItems();
};

class FixedTermItem : public SetToAllComponentItemDataComponentsWithType<PeriodSkillInfo> {
    ENGINE_CLASS(FixedTermItem, SetToAllComponentItemDataComponentsWithType<PeriodSkillInfo>)

public:
    using SetToAllComponentItemDataComponents::Set;

protected:
    bool Set() override;

private:
    engine::Ref<LocalizeText> titleName;
    engine::Ref<LocalizeText> contentText;
    engine::Ref<RemainingTimeText> remainingTimeText;
};

} // namespace game
