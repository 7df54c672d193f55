#include "screens/lobby/menu/WatchLevelupUI.h"

#include "core/sound/SoundComponents.h"
#include "effects/objects/EffectHolders.h"
#include "engine/base/NumberFormat.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"

namespace game {

CLASS_TABLE(WatchLevelupUI, NEEDED_FIELD(titleText), NEEDED_FIELD(contentText), NEEDED_FIELD(buttonText),
            FIELD(listTakeEffect), FIELD(listLevelupEffect), FIELD(listTakeSound), FIELD(listLevelupSound),
            METHOD(OnClick))

namespace {

std::string LevelUpText(const UserInfoTF& user, const WealthTF& wealth) {
    std::string text = engine::Format(StringMng::Get("USER_LEVEL_UP"), user.prevLevel(), user.level()) + '\n' +
                       StringMng::Get("USER_LEVEL_UP_MSG") + '\n';
    if (wealth.prevEnergyMax() != wealth.energyMax())
        text += engine::Format(StringMng::Get("USER_LEVEL_ENERGY"), wealth.prevEnergyMax(), wealth.energyMax()) + '\n';
    return text;
}

} // namespace

void WatchLevelupUI::OnViewWillAppear(bool first) {
    ViewControllerInModal::OnViewWillAppear(first);
    const UserInfoTF& user = Holder<UserInfoTF>();
    if (user.prevLevel() == user.level()) {
        titleText->SetTextByTableID("TUTORIAL_TEXT_ORBELT");
        contentText->SetTextByTableID("TUTORIAL_TEXT_ORBELT_MSG");
        buttonText->SetTextByTableID("STORY_WATCHGET_BTN");
        CreateEffect(listTakeEffect, listTakeSound);
    } else {
        titleText->SetTextByTableID("USER_LEVEL_UP_MSG_TITLE");
        contentText->SetText(LevelUpText(user, Holder<WealthTF>()));
        buttonText->SetTextByTableID("USERLEVEL_BTN_OK");
        CreateEffect(listLevelupEffect, listLevelupSound);
    }
}

void WatchLevelupUI::CreateEffect(const Effects& effects, const Sounds& sounds) {
    for (const auto& effect : effects)
        if (effect) effect->CreateEffect();
    for (const auto& sound : sounds)
        if (sound) sound->PlaySound();
}

} // namespace game
