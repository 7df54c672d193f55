#include "state/guide/HushelGuideTF.h"

#include "engine/base/Random.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/ChatPackets.h"
#include "net/packets/MailPackets.h"
#include "records/RecordLists.h"

namespace game {

// clang-format off
CLASS_TABLE(HushelGuideTF,
    METHOD(OnRecvGetHushelMessage), PROTOCOL_METHOD("GetHushelMessage", First),
    METHOD(OnRecvNotifyHushelMessage), PROTOCOL_METHOD("ChatResNotifyHushelMessage", First),
    METHOD(OnRecvAcceptFriend), PROTOCOL_METHOD("AcceptFriend", First),
    METHOD(OnRecvReceivePost), PROTOCOL_METHOD("AcquireMailItem", First))
// clang-format on

void HushelGuideTF::OnFirstFrame() {
    ListeningComponent::OnFirstFrame();
    for (std::int32_t type = 0; type <= static_cast<std::int32_t>(HushelGuideType::SeasonPassReward); ++type)
        Register(static_cast<HushelGuideType>(type));
}

void HushelGuideTF::OnDestroy() {
    m_lookUpList.clear();
    m_validList.clear();
    ListeningComponent::OnDestroy();
}

void HushelGuideTF::Register(HushelGuideType type) {
    if (Find(type)) return;
    if (std::shared_ptr<GuideItem> item = GuideItem::Create(type)) m_lookUpList.push_back(std::move(item));
}

GuideItem* HushelGuideTF::Find(HushelGuideType type) const {
    return FindRecord(m_lookUpList, type, &GuideItem::GuideType).get();
}

std::shared_ptr<GuideItem> HushelGuideTF::GetItem() {
    m_validList.clear();
    std::ranges::copy_if(m_lookUpList, std::back_inserter(m_validList), &GuideItem::IsValid);
    if (m_validList.empty()) return nullptr;

    const std::int32_t best = std::ranges::min(m_validList, {}, &GuideItem::Priority)->Priority();
    Items candidates = m_validList;
    std::erase_if(candidates, [best](const auto& item) { return item->Priority() != best; });
    engine::Random::Shared().Shuffle(candidates);
    return candidates.front()->Pick() ? candidates.front() : nullptr;
}

void HushelGuideTF::OnRecvGetHushelMessage(const GetHushelMessageResponse& response) {
    if (response.IsFail()) return;
    for (const auto& entry : response.hushel)
        SetConditionValue(entry->GuideType(), entry->value, entry->endTime);
}

void HushelGuideTF::OnRecvNotifyHushelMessage(const ChatResNotifyHushelMessage& notice) {
    for (const ChatHushel& entry : notice.hushel)
        SetConditionValue(static_cast<HushelGuideType>(entry.type), entry.value, entry.endTime);
}

void HushelGuideTF::OnRecvReceivePost(const AcquireMailItemResponse& response) {
    if (response.IsFail()) return;
    for (const std::int64_t mailNo : response.mailNos)
        ModifyConditionValue(HushelGuideType::PvpReward, mailNo);
}

} // namespace game
