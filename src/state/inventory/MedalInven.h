/// The medals that the player owns. Requests change nothing here: the server's replies do.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"
#include "records/server/InventoryRecords.h"
#include "state/inventory/QZMedal.h"

#include <functional>

namespace game {

struct ChangeMedalNameResponse;
struct ChangeUserRepresentativeMedalResponse;
struct CreateSoulResponse;
struct EquipItemResponse;
struct ExchangeWantedItemResponse;
struct ExpandInventoryResponse;
struct FennikLevelUpResponse;
struct FusionResponse;
struct LockFennikResponse;
struct LoginResponse;
struct MedalInfoResponseBundle;
struct MedalRemainHpResponseBundle;
struct MurrowTrainEnterLobbyResponse;
struct RankUpResponse;
struct ReviveAndHealByItemResponse;
struct SellMedalResponse;
struct SkillUpFennikResponse;

class MedalInven : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(MedalInven, ListeningComponent)

public:
    using Medals = std::vector<engine::Ref<QZMedal>>;
    using Callback = std::function<void(bool succeeded)>;

    /// In the order of their arrival.
    const Medals& listMedal() const { return m_medals; }
    std::int32_t medalCount() const { return static_cast<std::int32_t>(m_medals.size()); }
    std::int32_t maxMedalCount() const { return m_maxMedalCount; }
    std::int64_t representativeMedalNo() const { return m_representativeMedalNo; }
    /// The engine's time of the last change.
    float lastUpdatedTime() const { return m_lastUpdatedTime; }
    /// Counts the changes, also those within one tick of that clock.
    std::uint32_t changeCount() const { return m_changeCount; }
    void UpdateLastUpdatedTime();
    /// While a screen has this on, cells mark the medals that can't gain a level.
    bool NotUsedMaxinumLevel() const { return m_notUsedMaxinumLevel; }
    void SetNotUsedMaxinumLevel(bool isOn) { m_notUsedMaxinumLevel = isOn; }

    // A medal is also found while a copy of it fights in its place.

    engine::Ref<QZMedal> Search(const unique::id& uniqueID) const;
    engine::Ref<QZMedal> Search(std::int32_t charListItemID) const;
    Medals SearchAll(std::int32_t charListItemID) const;
    /// The one with the highest number.
    engine::Ref<QZMedal> SearchLatest(std::int32_t charListItemID) const;
    bool Exists(std::int32_t charListItemID) const { return static_cast<bool>(Search(charListItemID)); }
    /// The medal of the highest base rank, and among those the one of the highest level.
    engine::Ref<QZMedal> GetTopMedal() const;

    std::int32_t GetEmptySpace() const { return std::max(m_maxMedalCount, medalCount()) - medalCount(); }
    bool HasEmptySpace() const { return GetEmptySpace() > 0; }
    /// Whether that many more have room.
    static bool CheckInvenToGet(bool showPopup, std::int32_t count);
    /// Whether it may not be sold or spent.
    bool CheckMedalIsLocked(const engine::Ref<QZMedal>& medal, bool showAlert) const;

    // False for an absent medal.

    bool Add(const engine::Ref<QZMedal>& medal);
    bool Remove(engine::Ref<QZMedal> medal);
    bool Remove(const unique::id& uniqueID) { return Remove(Association<QZMedal>::SearchOwner(uniqueID)); }
    void Remove(const std::vector<unique::id>& uniqueIDs);

    /// Turns the lock over.
    void RequestLock(const unique::id& medal, Callback callback = nullptr);
    void RequestExtend(Callback callback = nullptr);
    void RequestRepresent(const unique::id& medal, Callback callback = nullptr);
    void RequestSell(const std::vector<unique::id>& medals, Callback callback = nullptr);
    void RequestSkillLevelUpByMedal(const unique::id& medal, const unique::id& material, Callback callback = nullptr);
    void RequestSkillLevelUpByQZItem(const unique::id& medal, const unique::id& item, Callback callback = nullptr);

protected:
    void OnDestroy() override;

private:
    void RemoveAll();
    /// Only a medal that wasn't there before can be new.
    void AddOrUpdateMedal(const std::shared_ptr<MedalInfo>& info, bool isNew,
                          QZMedal::RemainHp remainHp = QZMedal::RemainHp::Full);
    void AddOrUpdateMedals(const RecordList<MedalInfo>& infos, bool isNew);
    void ParsingRemainHP(std::string_view pairs);

    void OnRecvMedalInvenList(const LoginResponse& response);
    void OnReceiveMedalInfo(const MedalInfoResponseBundle& response);
    void OnRecvFennikLevelUp(const FennikLevelUpResponse& response);
    void OnRecvRequestRankUp(const RankUpResponse& response);
    void OnRecvRequestFusion(const FusionResponse& response);
    void OnRecvSkillUpFennik(const SkillUpFennikResponse& response);
    void OnRecvLockFennik(const LockFennikResponse& response);
    void OnRecvExpandInventory(const ExpandInventoryResponse& response);
    void OnRecvSellMedal(const SellMedalResponse& response);
    void OnRecvRequestCreateSoul(const CreateSoulResponse& response);
    void OnRecvExchangeWantedItem(const ExchangeWantedItemResponse& response);
    void OnRecvEquipItem(const EquipItemResponse& response);
    void OnRecvChangeUserRepresentativeMedal(const ChangeUserRepresentativeMedalResponse& response);
    void OnRecvChangeMedalName(const ChangeMedalNameResponse& response);
    void OnRecvMurrowTrainEnterLobby(const MurrowTrainEnterLobbyResponse& response);
    void OnRecvRemainHpList(const MedalRemainHpResponseBundle& response);
    void OnRecvReviveAndHealByItem(const ReviveAndHealByItemResponse& response);

    Medals m_medals;
    std::int32_t m_maxMedalCount = 0;
    std::int64_t m_representativeMedalNo = 0;
    float m_lastUpdatedTime = 0.0f;
    std::uint32_t m_changeCount = 0;
    bool m_notUsedMaxinumLevel = false;
};

} // namespace game
