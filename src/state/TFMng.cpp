#include "state/TFMng.h"

#include "assets/thumbnails/ThumbnailTF.h"
#include "battle/actors/GlobalResourceTF.h"
#include "battle/flow/BattleFrame.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/pvp/PacketRecordTF.h"
#include "battle/pvp/RelayControlTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "engine/base/Log.h"
#include "net/chat/ChatTF.h"
#include "state/FriendsInfoTF.h"
#include "state/LobbyTF.h"
#include "state/UserInfoTF.h"
#include "state/VisitFriendTF.h"
#include "state/events/EventTF.h"
#include "state/guide/HushelGuideTF.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/DictionaryTF.h"
#include "state/inventory/InvenTF.h"
#include "state/leaderboard/LeaderBoardTF.h"
#include "state/mail/PostTF.h"
#include "state/pvp/MatchingTF.h"
#include "state/pvp/PvPStageTF.h"
#include "state/quests/QuestTF.h"
#include "state/season/AttendanceTF.h"
#include "state/season/SeasonPassTF.h"
#include "state/shop/ShopTF.h"
#include "state/stages/StageTF.h"
#include "state/stages/WantedDungeonTF.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "state/wealth/WealthTF.h"

namespace game {

void TFMng::Initialization() {
    Singleton::Initialization();
    // A holder may use those above it from its creation step on.
    CreateTF<GameTimerTF>(true);
    CreateTF<UserInfoTF>(true);
    CreateTF<MatchingTF>(true);
    CreateTF<WealthTF>(true);
    CreateTF<GlobalResourceTF>(true);
    CreateTF<PeriodAccountEffectTF>(true);
    CreateTF<WantedDungeonTF>(false);
    CreateTF<DeckTF>(true);
    CreateTF<StageTF>(true);
    CreateTF<QuestTF>(true);
    CreateTF<EventTF>(true);
    CreateTF<BattleDeckTF>(false);
    CreateTF<BattleRuleTF>(false);
    CreateTF<InvenTF>(false);
    CreateTF<PostTF>(false);
    CreateTF<FriendsInfoTF>(false);
    CreateTF<ShopTF>(false);
    CreateTF<RelayControlTF>(false);
    CreateTF<AsyncPvPTF>(false);
    CreateTF<PvPStageTF>(false);
    CreateTF<PacketRecordTF>(false);
    CreateTF<ReplayControlTF>(false);
    CreateTF<LobbyTF>(false);
    CreateTF<ThumbnailTF>(false);
    CreateTF<VisitFriendTF>(false);
    CreateTF<DictionaryTF>(false);
    CreateTF<AttendanceTF>(false);
    CreateTF<ChatTF>(false);
    CreateTF<HushelGuideTF>(false);
    CreateTF<LeaderBoardTF>(false);
    CreateTF<SeasonPassTF>(true);
}

void TFMng::Finalization() {
    if (BattleFrame::Instance()) OnBattleEnded(); // the scene of the battle goes after them
    for (const auto& [holderClass, holder] : m_holders)
        if (holder) engine::DestroyNow(&holder->Owner());
    m_holders.clear();
    Singleton::Finalization();
}

void TFMng::OnBattleEnded() const {
    for (const auto& [holderClass, holder] : m_holders) {
        auto* state = dynamic_cast<ITFBase*>(holder.Get());
        if (!state) continue;
        try {
            state->OnBattleEnded();
        } catch (...) { // an error in one keeps none of the others from theirs
            engine::Log::CurrentException(std::string(holderClass->name) + ".OnBattleEnded");
        }
    }
}

void TFMng::AddTF(const engine::Ref<engine::Component>& holder) {
    holder->Owner().SetParent(rootHierarchy());
    m_holders[&holder->GetClass()] = holder;
}

engine::Component* TFMng::Find(const engine::ClassTable& holderClass) const {
    const auto found = m_holders.find(&holderClass);
    return found == m_holders.end() ? nullptr : found->second.Get();
}

void TFMng::RemoveTF(const engine::ClassTable& holderClass) {
    if (!m_holders.contains(&holderClass)) throw engine::Error(std::string("there is no ") + holderClass.name);
    if (engine::Component* holder = Find(holderClass)) engine::DestroyNow(&holder->Owner());
    m_holders.erase(&holderClass);
}

} // namespace game
