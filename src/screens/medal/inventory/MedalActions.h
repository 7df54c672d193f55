/// What buttons do with one of the player's medals: lock it, put it on the profile, give it a name.
#pragma once

#include "net/http/ListeningComponent.h"
#include "ui/parts/families/ItemFamilies.h"
#include "ui/parts/popups/ChangeTextPopup.h"

namespace game {

struct LockFennikResponse;

/// Turns the lock over.
class LockMyMedal : public DoSomethingByMyMedal {
    ENGINE_CLASS(LockMyMedal, DoSomethingByMyMedal)

public:
    using Base::Do;
    void Do(RecordRef medal) override;

private:
    engine::BoundEvent<std::shared_ptr<MyMedalData>> onRefreshMedal;
};

class RepresentMyMedal : public DoSomethingByMyMedal {
    ENGINE_CLASS(RepresentMyMedal, DoSomethingByMyMedal)

public:
    using Base::Do;
    void Do(RecordRef medal) override;

private:
    engine::BoundEvent<std::shared_ptr<MyMedalData>> onRefreshMedal;
};

/// Tells a template of the server's answer, which the inventory has by then.
class OnLockOrUnlockMyMedal : public ListeningComponent {
    ENGINE_CLASS(OnLockOrUnlockMyMedal, ListeningComponent)

public:
    /// The medal, and whether it is locked now.
    engine::BoundEvent<unique::id, bool>& onLockOrUnlockMyMedal() { return m_OnLockOrUnlockMyMedal; }
    engine::BoundEvent<>& onFailedLockOrUnlockMyMedal() { return m_OnFailedLockOrUnlockMyMedal; }

private:
    void OnReceive(const LockFennikResponse& response);

    engine::BoundEvent<unique::id, bool> m_OnLockOrUnlockMyMedal;
    engine::BoundEvent<> m_OnFailedLockOrUnlockMyMedal;
};

class AskChangeFennikName : public Listening<OpenChangeTextPopup> {
    ENGINE_CLASS(AskChangeFennikName, Listening<OpenChangeTextPopup>)

public:
    const std::shared_ptr<MyMedalData>& myMedalData() const { return m_myMedalData; }
    void SetMyMedalData(std::shared_ptr<MyMedalData> medal) { m_myMedalData = std::move(medal); }
    /// 0 without a medal.
    std::int64_t medalNo() const { return BaseItemData::Has(m_myMedalData) ? m_myMedalData->UniqueID().osn : 0; }

protected:
    void Ask() override;
    bool Check(std::string& errorCode) override;
    void OnAsk(const HttpResponsePacket& response) override { Base::OnAsk(response); }
    std::string initialText() const override;

private:
    std::shared_ptr<MyMedalData> m_myMedalData;
};

} // namespace game
