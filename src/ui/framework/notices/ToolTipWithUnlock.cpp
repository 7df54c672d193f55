#include "ui/framework/notices/ToolTipWithUnlock.h"

#include "core/scene/SceneObjects.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/QuestRows.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

using engine::Ref;
using TableEnum::unlockType;

CLASS_TABLE(ToolTipWithUnlock, FIELD(priceRoot), FIELD(unlockUIRoot), FIELD(questRoot), FIELD(unlockPriceValueDesc),
            FIELD(setByItem), FIELD(unlockQuestDesc), FIELD(topTitle), FIELD(questCountDesc))

namespace {

Ref<ToolTipWithUnlock> g_instance;

void ShowOrHide(const Ref<LocalizeText>& label, std::string_view text) {
    if (!label) return;
    SundriesFunc::SetActive(&label->Owner(), !text.empty());
    if (!text.empty()) label->SetText(std::string(text));
}

std::string DescribeCondition(const ToolTipWithUnlock::Unlock& unlock) {
    const StringMng& texts = StringMng::Instance();
    if (unlock.unlockType == unlockType::SPECIAL)
        return texts.GetFormattedString("PartsUnlockDesc_" + std::to_string(unlock.value1));
    const auto* quest = GTableMng::Instance().Key2Item<THQuestList>(unlock.value1);
    return texts.GetFormattedString("PARTS_UNLOCK_QUEST", quest ? texts.GetString(quest->title) : std::string());
}

} // namespace

Ref<ToolTipWithUnlock> ToolTipWithUnlock::OpenMine(const TargetRef& targetObject, std::string_view title,
                                                   std::string_view desc, const Unlock& unlock,
                                                   std::string_view topTitleStr, std::string_view questCountStr) {
    const Ref<ToolTipWithUnlock> tooltip = CreateUIView<ToolTipWithUnlock>();
    if (!tooltip) return nullptr;
    g_instance = tooltip;
    tooltip->SetUnlockDescription(unlock);
    ShowOrHide(tooltip->topTitle, topTitleStr);
    ShowOrHide(tooltip->questCountDesc, questCountStr);
    tooltip->Open(targetObject, title, desc, GetAutoPivot(targetObject));
    return tooltip;
}

bool ToolTipWithUnlock::CloseToolTip() {
    const Ref<ToolTipWithUnlock> tooltip = std::exchange(g_instance, nullptr);
    if (!tooltip || tooltip->IsHiding() || tooltip->IsHidden()) return false;
    tooltip->Close();
    return true;
}

void ToolTipWithUnlock::SetUnlockDescription(const Unlock& unlock) {
    const bool isGoods = unlock.unlockType == unlockType::GOODS;
    const bool isCondition = unlock.unlockType == unlockType::QUEST || unlock.unlockType == unlockType::SPECIAL;
    SundriesFunc::SetActive(unlockUIRoot, isGoods || isCondition);
    SundriesFunc::SetActive(priceRoot, isGoods);
    SundriesFunc::SetActive(questRoot, isCondition);
    if (isCondition && unlockQuestDesc) unlockQuestDesc->SetText(DescribeCondition(unlock));
    if (!isGoods) return;
    if (unlockPriceValueDesc) unlockPriceValueDesc->SetText(std::to_string(unlock.value2));
    const auto item = std::make_shared<ItemData>();
    if (setByItem && item->Set(GTableMng::Instance().Key2Item<THItemList>(unlock.value1))) setByItem->Set(item);
}

} // namespace game
