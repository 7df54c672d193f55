#include "screens/settings/ConnectToChannelAccountItems.h"

#include "core/scene/SceneObjects.h"
#include "core/time/TimeUtility.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/widgets/Button.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "tables/localize/LocalizeText.h"
#include "ui/parts/families/UserInfoParts.h"

namespace game {

CLASS_TABLE(ConnectToChannelAccountItem, FIELD(button), FIELD(deleteButton), FIELD(empty), FIELD(has), FIELD(m_delete),
            FORMER_NAME("delete"), FIELD(start), FIELD(thumbnailPrefab), FIELD(levelText), FIELD(nicknameText),
            FIELD(lastLoginDateTimeText))
CLASS_TABLE(ConnectToChannelAccountItemPrefabParts, FIELD(onClickItem), FIELD(onClickDelete))
CLASS_TABLE(ConnectToChannelAccountItems, FIELD(onClickItem), FIELD(onClickDelete), METHOD(ToggleEditMode))

// The cell

void ConnectToChannelAccountItem::AddOnClickItemListener(const engine::Callback<>& action) {
    RemoveOnClickItemListener(action);
    if (button) button->Clicked().Add(action);
}

void ConnectToChannelAccountItem::AddOnClickDeleteListener(const engine::Callback<>& action) {
    RemoveOnClickDeleteListener(action);
    if (deleteButton) deleteButton->Clicked().Add(action);
}

void ConnectToChannelAccountItem::RemoveOnClickItemListener(const engine::Callback<>& action) {
    if (button) button->Clicked().Remove(action);
}

void ConnectToChannelAccountItem::RemoveOnClickDeleteListener(const engine::Callback<>& action) {
    if (deleteButton) deleteButton->Clicked().Remove(action);
}

void ConnectToChannelAccountItem::SetEmpty(bool showStart) {
    SetHas(false);
    SundriesFunc::SetActive(start, showStart);
}

void ConnectToChannelAccountItem::SetHas(bool hasItem) {
    if (has) has->Owner().SetActive(hasItem);
    if (empty) empty->Owner().SetActive(!hasItem);
    if (button) button->SetTargetGraphic(hasItem ? has : empty);
}

void ConnectToChannelAccountItem::SetPossibleToDelete(bool possible) {
    SundriesFunc::SetActive(m_delete, possible);
}

void ConnectToChannelAccountItem::Set(const UserSlot& userSlot) {
    const bool isNamed = !userSlot.nick.Get().starts_with("#GUEST_");
    SetHas(isNamed);
    if (!isNamed) return;
    if (nicknameText) nicknameText->SetText(userSlot.nick.Get());
    if (lastLoginDateTimeText)
        lastLoginDateTimeText->SetTextByFormat(
            {TimeUtility::GetDateTimeFromServerTick(userSlot.lastLoginTime).ToText("{0}-{1:00}-{2:00} {3:00}:{4:00}")});
    if (levelText) levelText->SetTextByFormat({userSlot.level});
    if (const auto thumbnail = thumbnailPrefab ? thumbnailPrefab->PartsComponent() : nullptr)
        thumbnail->Set(UserPartsData::FromText(userSlot.avatarInfo), userSlot.frameID, ThumbnailTF::Quality::Low);
}

// Its holder

void ConnectToChannelAccountItemPrefabParts::AddOnClickItemListener(const Event::Listener& action) {
    onClickItem.Remove(action);
    onClickItem.Add(action);
}

void ConnectToChannelAccountItemPrefabParts::AddOnClickDeleteListener(const Event::Listener& action) {
    onClickDelete.Remove(action);
    onClickDelete.Add(action);
}

bool ConnectToChannelAccountItemPrefabParts::OnCreateParts() {
    PartsComponent()->AddOnClickItemListener(engine::Callback<>::To<&Self::OnClickItem>(this));
    PartsComponent()->AddOnClickDeleteListener(engine::Callback<>::To<&Self::OnClickDelete>(this));
    return true;
}

bool ConnectToChannelAccountItemPrefabParts::OnDestroyParts() {
    PartsComponent()->RemoveOnClickItemListener(engine::Callback<>::To<&Self::OnClickItem>(this));
    PartsComponent()->RemoveOnClickDeleteListener(engine::Callback<>::To<&Self::OnClickDelete>(this));
    return true;
}

// The list

ConnectToChannelAccountItems::ViewItem::ViewItem(RecordList<UserSlot> slots, ZanthorS::ChannelConnectOption option)
    : userSlots(std::move(slots)), channelConnectOption(std::move(option)), isValidChannelConnectOption(true) {}

ConnectToChannelAccountItems::ViewItem::ViewItem(RecordList<UserSlot> slots) : userSlots(std::move(slots)) {
    const QZZanthorS& zanthorS = Plugins::zanthorS();
    std::int32_t channelCode = 0;
    engine::NullableText channelId;
    zanthorS.IsAnyChannelConnected(channelCode, channelId);
    channelConnectOption = {ZanthorS::ChannelConnectOptionType::Cancel, zanthorS.clientID(), channelCode, channelId,
                            zanthorS.GetRegion()};
}

void ConnectToChannelAccountItems::OnCreate() {
    m_accountItemParts =
        Owner().GetComponentsInChildren<ConnectToChannelAccountItemPrefabParts>(engine::Search::WithInactive);
    for (const auto& parts : m_accountItemParts) {
        parts->AddOnClickItemListener(Event::Listener::To<&Self::OnClickItem>(this));
        parts->AddOnClickDeleteListener(Event::Listener::To<&Self::OnClickDelete>(this));
    }
}

void ConnectToChannelAccountItems::OnDestroy() {
    for (const auto& parts : m_accountItemParts) {
        if (!parts) continue;
        parts->RemoveOnClickItemListener(Event::Listener::To<&Self::OnClickItem>(this));
        parts->RemoveOnClickDeleteListener(Event::Listener::To<&Self::OnClickDelete>(this));
    }
}

bool ConnectToChannelAccountItems::Set(const ViewItem* viewItem, bool showStart) {
    for (const auto& parts : m_accountItemParts)
        parts->PartsComponent()->SetEmpty(showStart);
    if (viewItem) SetUserSlots(viewItem->userSlots);
    return viewItem != nullptr;
}

bool ConnectToChannelAccountItems::SetUserSlots(const RecordList<UserSlot>& userSlots) {
    for (const std::shared_ptr<UserSlot>& userSlot : userSlots)
        if (const auto index = static_cast<std::size_t>(userSlot->slot); index < m_accountItemParts.size())
            m_accountItemParts[index]->PartsComponent()->Set(*userSlot);
    return userSlots.IsPresent();
}

void ConnectToChannelAccountItems::SetEditMode(bool editMode) {
    m_editMode = editMode;
    for (const auto& parts : m_accountItemParts)
        parts->PartsComponent()->SetPossibleToDelete(editMode);
}

} // namespace game
