/// Chooses the hint that the guide says in the lobby.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"
#include "state/guide/GuideItem.h"

namespace game {

struct AcquireMailItemResponse;
struct ChatResNotifyHushelMessage;
struct GetHushelMessageResponse;

class HushelGuideTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(HushelGuideTF, ListeningComponent)

public:
    using GuideItem = game::GuideItem;
    using HushelGuideType = TableEnum::HushelGuideType;
    using Items = std::vector<std::shared_ptr<GuideItem>>;

    /// Any of the most urgent kinds that apply, with its row chosen. Null when none applies, or that one has no row
    /// that fits.
    std::shared_ptr<GuideItem> GetItem();

    /// All kinds are registered in the first frame, each once.
    void Register(HushelGuideType type);
    const Items& lookUpList() const { return m_lookUpList; }
    /// The hints that applied at the last `GetItem`.
    const Items& validList() const { return m_validList; }

    // A kind that takes no such values ignores them.

    template <class T1, class T2>
    void SetConditionValue(HushelGuideType type, T1 value1, T2 value2) {
        if (auto* item = dynamic_cast<IConditionValue<T1, T2>*>(Find(type))) item->SetValue(value1, value2);
    }
    template <class... T>
    void ModifyConditionValue(HushelGuideType type, T... value) {
        if (auto* item = dynamic_cast<IModifyConditionValue<T...>*>(Find(type))) item->ModifyValue(value...);
    }

protected:
    void OnFirstFrame() override;
    void OnDestroy() override;

private:
    GuideItem* Find(HushelGuideType type) const;

    void OnRecvGetHushelMessage(const GetHushelMessageResponse& response);
    void OnRecvNotifyHushelMessage(const ChatResNotifyHushelMessage& notice);
    void OnRecvAcceptFriend() { ModifyConditionValue(HushelGuideType::NewFriend); }
    void OnRecvReceivePost(const AcquireMailItemResponse& response);

    Items m_lookUpList;
    Items m_validList;
};

} // namespace game
