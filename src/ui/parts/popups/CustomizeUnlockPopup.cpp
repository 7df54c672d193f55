#include "ui/parts/popups/CustomizeUnlockPopup.h"

#include "records/items/WealthType.h"
#include "tables/rows/QuestRows.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

CLASS_TABLE(CustomizeUnlockPopup, FIELD(unlockIcons), NEEDED_FIELD(unlockDesc))

engine::Routine CustomizeUnlockPopup::Open(std::shared_ptr<ItemData> item, TableEnum::unlockType unlockType,
                                           std::int32_t value1, std::int32_t value2) {
    const engine::Ref<CustomizeUnlockPopup> popup = co_await CreateUIViewAsyncOperation<CustomizeUnlockPopup>::Start();
    if (!popup) co_return;
    popup->Init(item, unlockType, value1, value2);
    popup->Open();
}

void CustomizeUnlockPopup::OnCreate() {
    Base::OnCreate();
    m_setToAllItemComponents = Owner().GetComponentInChildren<SetToAllItemComponents>(engine::Search::WithInactive);
}

void CustomizeUnlockPopup::Init(const std::shared_ptr<ItemData>& item, TableEnum::unlockType unlockType,
                                std::int32_t value1, std::int32_t value2) {
    if (m_setToAllItemComponents) m_setToAllItemComponents->Set(item);
    SetUnlockInfo(unlockType, value1, value2);
}

void CustomizeUnlockPopup::SetUnlockInfo(TableEnum::unlockType unlockType, std::int32_t value1, std::int32_t value2) {
    for (const engine::Ref<engine::GameObject>& icon : unlockIcons)
        Parts::Show(icon, false);
    if (unlockType == TableEnum::unlockType::GOODS) {
        unlockDesc->SetText(engine::Format("{0:#,0}", value2));
        if (WealthType(value1) == WealthType::Gold) ShowIcon(Icon::Gold);
        if (WealthType(value1) == WealthType::Cash) ShowIcon(Icon::Cash);
        return;
    }
    const THQuestList* quest = unlockType == TableEnum::unlockType::QUEST ? Parts::RowOf<THQuestList>(value1) : nullptr;
    if (!quest) return;
    Parts::SetTextKey(unlockDesc, quest->title);
    ShowIcon(quest->questType == TableEnum::QuestType::Achievement ? Icon::Achievement : Icon::Quest);
}

void CustomizeUnlockPopup::ShowIcon(Icon icon) {
    const auto index = static_cast<std::size_t>(icon);
    if (index < unlockIcons.size()) Parts::Show(unlockIcons[index], true);
}

} // namespace game
