/*
 * Fills the popup with the fused medal, starts its animation and decides what closing does.
 * Initialize has to come first, since it keeps the reward that OnClickClose reads.
 */
#include "screens/medal/upgrade/FusionResultPopup.h"

#include "records/server/WealthRecords.h"
#include "state/inventory/DictionaryTF.h"
#include "state/inventory/QZMedal.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/motion/AnimationPlayer.h"
#include "ui/parts/families/CharacterModel.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(FusionResultPopup, FIELD(messageBox), NEEDED_FIELD(messageBoxText), NEEDED_FIELD(animPlayer),
            NEEDED_FIELD(prefabParts), NEEDED_FIELD(modelComp), METHOD(OnModelLoaded), METHOD(OnClickClose))

void FusionResultPopup::Initialize(const engine::Ref<QZMedal>& medal, std::shared_ptr<RewardInfo> fusionReward) {
    reward = std::move(fusionReward);
    const auto record = std::make_shared<MyMedalData>();
    if (!record->Set(medal)) return;
    prefabParts->Set(record);
    modelComp->GenerateParts();
    modelComp->PartsComponent()->Set(record);
    Parts::SetTextKey(messageBoxText, "CHAR_FUSION_RESULT", {StringMng::Get(record->CharListItem()->name)});
}

void FusionResultPopup::Play() {
    animPlayer->PlayForward();
}

void FusionResultPopup::OnClickClose() {
    // Without a reward, or with a medal that isn't new, there is nothing to add and the popup
    // closes at once.
    if (!reward || !reward->IsNewMedal()) return Close();
    auto rewards = RecordList<RewardInfo>::Empty();
    rewards.push_back(reward);
    // Close is handed over as the callback, so this popup isn't closed here but when the list
    // calls back.
    DictionaryTF::ShowNewMedalList(rewards, false, Action(this, [this] { Close(); }));
}

} // namespace game
