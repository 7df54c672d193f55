#include "screens/medal/inventory/MedalActions.h"

#include "net/http/SessionManager.h"
#include "net/packets/MedalPackets.h"
#include "state/inventory/InvenTF.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

using engine::Ref;

CLASS_TABLE(LockMyMedal, FIELD(onRefreshMedal))
CLASS_TABLE(RepresentMyMedal, FIELD(onRefreshMedal))
CLASS_TABLE(OnLockOrUnlockMyMedal, FIELD(m_OnLockOrUnlockMyMedal), FIELD(m_OnFailedLockOrUnlockMyMedal),
            METHOD(OnReceive), PROTOCOL_METHOD("LockFennik", Last))
CLASS_TABLE(AskChangeFennikName, METHOD(SetMyMedalData), METHOD(OnAsk), PROTOCOL_METHOD("ChangeMedalName", First))

namespace {

bool HasLockState(const MyMedalData& medal, TableEnum::LockState_Test state) {
    return (static_cast<std::int32_t>(medal.lockStates()) & static_cast<std::int32_t>(state)) != 0;
}

} // namespace

void LockMyMedal::Do(RecordRef medal) {
    if (!medal->HasItem()) return;
    InvenTF::Medals()->RequestLock(medal->UniqueID(), [self = Ref(this), medal](bool result) {
        if (!result) return;
        const bool isLocked = HasLockState(*medal, TableEnum::LockState_Test::Locked);
        MessageAlarmUI::ShowAlarm(isLocked ? "INVEN_MSG_CHAR_LOCK" : "INVEN_MSG_CHAR_UNLOCK");
        if (self) self->onRefreshMedal.Call(medal);
    });
}

void RepresentMyMedal::Do(RecordRef medal) {
    if (!medal->HasItem() || HasLockState(*medal, TableEnum::LockState_Test::Represent)) return;
    InvenTF::Medals()->RequestRepresent(medal->UniqueID(), [self = Ref(this), medal](bool result) {
        if (!result) return;
        MessageAlarmUI::ShowAlarm("COMMU_FRND_MSG_SET_REPMEDAL");
        if (self) self->onRefreshMedal.Call(medal);
    });
}

void OnLockOrUnlockMyMedal::OnReceive(const LockFennikResponse& response) {
    if (response.IsFail() || !response.medal) return m_OnFailedLockOrUnlockMyMedal.Call();
    m_OnLockOrUnlockMyMedal.Call(unique::id::Create(response.medal->medalNo), response.medal->locked());
}

// The name

std::string AskChangeFennikName::initialText() const {
    return BaseItemData::Has(m_myMedalData) ? m_myMedalData->Medal()->customizedName : std::string();
}

bool AskChangeFennikName::Check(std::string& errorCode) {
    const TextRules rules{.minCharacterLength = minCharacterLength(),
                          .maxCharacterLength = maxCharacterLength(),
                          .checkWhiteSpace = true};
    return StringMng::Instance().IsAvaliable(initialText(), inputText(), rules, errorCode);
}

void AskChangeFennikName::Ask() {
    SessionManager::Instance().RequestHttpPost(ChangeMedalNameRequest(inputText(), medalNo()));
}

} // namespace game
