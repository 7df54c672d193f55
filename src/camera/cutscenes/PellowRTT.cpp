#include "camera/cutscenes/PellowRTT.h"

#include "battle/actions/player/MBActionBase.h"
#include "core/scene/SceneObjects.h"
#include "core/util/SafeGet.h"
#include "effects/objects/EffectHolders.h"
#include "effects/text/PellowRTTCreater.h"

namespace game {

CLASS_TABLE_NAMED("PellowRTT.TribeData", PellowRTT::TribeData, FIELD(tribeType), FIELD(bottonColor))
CLASS_TABLE(PellowRTT, FIELD(tribeData), FIELD(topColor), FIELD(bottomColor), FIELD(stringID),
            FIELD(pellowCreaterLoaded), FIELD(createrBase))
CLASS_TABLE(PellowRankEffect, NEEDED_FIELD(muEffectRoot), FIELD(rankObject))

void PellowRTT::OnCreate() {
    ComponentEx::OnCreate();
    CreateCreater();
}

void PellowRTT::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    RefreshPellow(stringID, topColor, bottomColor);
}

void PellowRTT::OnDestroy() {
    if (!createrBase) return;
    SundriesFunc::DestroyImmediate(createrBase);
    ComponentEx::OnDestroy();
}

void PellowRTT::AddMaintenanceAction(const engine::Ref<MBActionBase>& player, int index, std::string actions) {
    actionBase = player;
    maintenanceIndex = index;
    maintenanceAction = std::move(actions);
}

void PellowRTT::CreateCreater() {
    if (!pellowCreaterLoaded || createrBase) return;
    const engine::Ref<engine::GameObject> maker = SundriesFunc::Instantiate(pellowCreaterLoaded, UsePool::No);
    if (!maker) return;
    createrBase = maker->GetComponent<PellowRTTCreater>();
    if (actionBase)
        actionBase->AddGameObjectMaintenance(
            maker, {.maintenanceIndex = maintenanceIndex, .maintenanceAction = maintenanceAction});
}

void PellowRTT::RefreshPellow(std::string textID, engine::Color top, engine::Color bottom) {
    CreateCreater();
    if (!createrBase) return;
    stringID = std::move(textID);
    topColor = top;
    bottomColor = bottom;
    createrBase->Initialize(stringID, topColor, bottomColor);
}

void PellowRTT::RefreshPellow(std::string textID, TableEnum::TRIBE type) {
    const auto tribe = std::ranges::find(tribeData, type, &TribeData::type);
    RefreshPellow(std::move(textID), topColor, tribe == tribeData.end() ? bottomColor : tribe->color());
}

void PellowRankEffect::SetRank(int rank) {
    muEffectRoot->SetEffectTemplate(SundriesFunc::SafeGet(rankObject, rank - 1));
}

} // namespace game
