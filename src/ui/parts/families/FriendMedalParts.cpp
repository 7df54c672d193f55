/*
 * Fills the cell of a lent medal: the wait until it is free, the new mark, the lender's name and
 * the frame. The wait and the mark both rest on MustWaitFor, so a medal is never marked new while
 * its wait runs. Set decides whether the time text shows at first, and OnUpdateRemainingTime hides
 * it once the seconds run out.
 */
#include "ui/parts/families/FriendMedalParts.h"

#include "engine/canvas/MeshEffect.h"
#include "engine/draw/assets/Sprite.h"
#include "records/server/UserRecords.h"
#include "ui/components/newmark/NewMark.h"

namespace game::Parts::Medals {

CLASS_TABLE(FriendMedalRemainingTime, FIELD(remainingTimeText), METHOD(OnUpdateRemainingTime))
CLASS_TABLE(IsNewFriendMedal)
CLASS_TABLE(FriendNickname, FIELD(presetUserOutlineColor), FIELD(presetSystemOutlineColor))
CLASS_TABLE(SystemFriendFrame, FIELD(foreground), FIELD(systemFrame))

namespace {

bool MustWaitFor(const FriendMedalData& data) {
    // With an ntTime of 1000 this is true at 999 and false from 1000 on. The record must have its
    // item.
    return data.FriendMedal()->ntTime - ServerNow() >= 1;
}

} // namespace

void FriendMedalRemainingTime::Set(RecordRef data) {
    Show(this, data->HasItem());
    if (!data->HasItem() || !Own(this, remainingTimeText)) return;
    remainingTimeText->SetTargetTime(data->FriendMedal()->ntTime);
    remainingTimeText->SetActive(MustWaitFor(*data));
}

void FriendMedalRemainingTime::OnUpdateRemainingTime(std::int64_t seconds) {
    // The same limit as in MustWaitFor: 1 second left still shows, 0 hides.
    if (seconds < 1 && remainingTimeText) remainingTimeText->SetActive(false);
}

void IsNewFriendMedal::Set(RecordRef data) {
    const auto mark = GetComponent<NewMarkPrefabParts>();
    if (!mark) return Show(this, false);
    // HasItem has to come first, since the other two tests read the friend medal.
    mark->SetNew(data->HasItem() && data->FriendMedal()->isCoolTimeNewMark != NewState::Old && !MustWaitFor(*data));
}

void FriendNickname::Set(RecordRef data) {
    Show(this, data->HasItem());
    if (!data->HasItem()) return;
    const std::string nick = data->FriendMedal()->nick.Get();
    // The nick of a system friend is a text key, while a player's is passed on as the player's own
    // text.
    if (data->IsSystem)
        SetTextKey(GetComponent<LocalizeText>(), nick);
    else
        SetPlayersText(GetComponent<LocalizeText>(), nick);
    if (const auto outline = GetComponent<engine::ShadowEffect>())
        outline->SetEffectColor(data->IsSystem ? presetSystemOutlineColor : presetUserOutlineColor);
}

void SystemFriendFrame::Set(RecordRef data) {
    if (data->IsSystem) SetSprite(foreground, systemFrame);
}

} // namespace game::Parts::Medals
