/*
 * Switches the listed objects off and on with the low-quality setting. Instances enter a static
 * list in OnCreate, where they also apply the present setting, and RefreshAll passes later changes
 * on to them.
 */
#include "effects/objects/QualityVisiblity.h"

#include "core/prefs/GameOption.h"
#include "core/scene/SceneObjects.h"

namespace game {

CLASS_TABLE(QualityVisiblity, FIELD(hideLowObjects))

void QualityVisiblity::RefreshAll(bool hideLowQuality) {
    // Over a copy: what is shown may bring more of them.
    for (const engine::Ref<QualityVisiblity>& one : std::vector(listQualityVisiblity))
        if (one) one->Refresh(hideLowQuality);
}

void QualityVisiblity::OnCreate() {
    ComponentEx::OnCreate();
    if (!std::exchange(addList, true)) listQualityVisiblity.push_back(this);
    Refresh(GameOption::Instance().hideLowQualityObject() == HideLowQualityObjectEnum::On);
}

void QualityVisiblity::OnDestroy() {
    std::erase(listQualityVisiblity, engine::Ref<QualityVisiblity>(this));
    addList = false;
    ComponentEx::OnDestroy();
}

void QualityVisiblity::Refresh(bool hideLowQuality) {
    // Starts as false, so the objects keep the state they came with until hiding is first asked
    // for.
    if (std::exchange(lastHideLowQuality, hideLowQuality) == hideLowQuality) return;
    for (const engine::Ref<engine::GameObject>& object : hideLowObjects)
        SundriesFunc::SetActive(object, !hideLowQuality);
}

} // namespace game
