/*
 * Switches a stage between named presets. It shows and hides the presets' objects itself, and
 * hands the colours, fog, bloom and character light to DefaultEnvironment and the lightmaps to
 * LightmapToPrefab. Creation looks these neighbours up and hides what the presets show, so nothing
 * of a preset is visible until ApplyPreset is called. The changes over time and the restoring are
 * passed on to DefaultEnvironment and do nothing without one.
 */
#include "effects/environment/IntegratedEnvironment.h"

#include "battle/stage/TileAttribute.h"
#include "core/scene/SceneObjects.h"
#include "effects/environment/DefaultEnvironment.h"
#include "effects/environment/LightmapToPrefab.h"

namespace game {

CLASS_TABLE(IntegratedEnvironment, FIELD(clearListEnv), FIELD(listEnvironment), METHOD(ApplyPreset),
            METHOD(ApplyEventPreset))

namespace {

void SetAllActive(const std::vector<engine::Ref<engine::GameObject>>& objects, bool active) {
    for (const auto& object : objects)
        SundriesFunc::SetActive(object, active);
}

void HideEventGroups(const EnvironmentInfo& preset) {
    for (const EnvironmentInfo::EventVisibleInfo& group : preset.listEventVisibleObject)
        SetAllActive(group.listVisibleObject, false);
}

} // namespace

void IntegratedEnvironment::OnCreate() {
    ComponentEx::OnCreate();
    defaultBase = GetComponent<DefaultEnvironment>();
    lightmapBase = GetComponent<LightmapToPrefab>();
    attrBase = GetComponent<TileAttribute>();
    // Must come before DisableAllPreset, which like FindPreset and OnDestroy follows the pointers
    // in the list without a check.
    std::erase(listEnvironment, nullptr);
    DisableAllPreset();
}

void IntegratedEnvironment::OnDestroy() {
    ComponentEx::OnDestroy();
    for (const auto& preset : listEnvironment) {
        preset->listTextureInfo.clear();
        preset->listParamInfo.clear();
        preset->listShadeReferenceData.clear();
    }
}

void IntegratedEnvironment::ApplyPreset(const std::string& presetName) {
    if (!defaultBase || !lightmapBase) return;
    if (m_applyPresetInfo) {
        // Asking again for the applied preset changes nothing. A name that wasn't found leaves no
        // preset here, so asking for it again runs through the whole method.
        if (m_applyPresetInfo->presetName == presetName) return;
        SetAllActive(m_applyPresetInfo->listVisibleObject, false);
        HideEventGroups(*m_applyPresetInfo);
    }
    m_applyPresetName = presetName;
    // Null for an unknown name, which both components below take as the order to drop the stage's
    // light. The shared pointer keeps the applied preset alive when the list is cleared at the
    // end.
    const auto preset = m_applyPresetInfo = FindPreset(presetName);

    if (preset) Show(*preset);
    defaultBase->UpdateParameters(preset.get());
    lightmapBase->UpdateParameters(preset.get());
    if (preset && attrBase) {
        const std::string& attribute = preset->forceReplaceAttributeName;
        if (!attribute.empty() && attribute != "Nothing") attrBase->ClearAllAttribute(attribute);
    }
    // From here on FindPreset finds nothing: another name takes the light away, and
    // ApplyEventPreset returns early.
    if (clearListEnv) listEnvironment.clear();
}

// Lights are switched off with their whole object, not just the component. The event groups are
// hidden last, so an object that is also in the visible list stays hidden until its event.
void IntegratedEnvironment::Show(const EnvironmentInfo& preset) {
    for (const auto& object : preset.listVisibleObject) {
        if (!object) continue;
        object->SetActive(true);
        // The lights of a preset are in its lightmaps already.
        for (const auto& light : object->GetComponentsInChildren<engine::Light>(engine::Search::WithInactive))
            light->Owner().SetActive(false);
    }
    HideEventGroups(preset);
}

void IntegratedEnvironment::ApplyEventPreset(int eventID) {
    const auto preset = FindPreset(m_applyPresetName);
    if (!preset) return;
    // Hiding comes before showing, so an object that the chosen group shares with another one ends
    // up visible. An event that has no group leaves them all hidden.
    HideEventGroups(*preset);
    const auto& groups = preset->listEventVisibleObject;
    const auto group = std::ranges::find(groups, eventID, &EnvironmentInfo::EventVisibleInfo::eventID);
    if (group != groups.end()) SetAllActive(group->listVisibleObject, true);
}

void IntegratedEnvironment::DisableAllPreset() {
    for (const auto& preset : listEnvironment)
        SetAllActive(preset->listVisibleObject, false);
}

std::shared_ptr<EnvironmentInfo> IntegratedEnvironment::FindPreset(const std::string& presetName) const {
    // The first preset of that name counts if there are several.
    const auto found = std::ranges::find(listEnvironment, presetName, &EnvironmentInfo::presetName);
    return found == listEnvironment.end() ? nullptr : *found;
}

// The routine takes its arguments by value, so it doesn't depend on the caller's references while
// it runs on over later frames.
void IntegratedEnvironment::ChangeAmbientColor(float duration, const engine::Color& targetColor) {
    if (defaultBase) StartRoutine(defaultBase->ChangeAmbientColor(duration, targetColor));
}

void IntegratedEnvironment::ChangeCharGlobalColor(float duration, const engine::Color& targetColor) {
    if (defaultBase) StartRoutine(defaultBase->ChangeCharGlobalColor(duration, targetColor));
}

void IntegratedEnvironment::ChangeCharGlobalLight(float duration, const engine::Vector3& targetDir,
                                                  const engine::Ref<engine::Texture>& targetTexture,
                                                  float targetDiffuseIntensity, float targetRimIntensity) {
    if (!defaultBase) return;
    StartRoutine(defaultBase->ChangeCharGlobalLight(duration, targetDir, targetTexture, targetDiffuseIntensity,
                                                    targetRimIntensity));
}

void IntegratedEnvironment::RestoreAmbientColor() {
    if (defaultBase) defaultBase->RestoreAmbientColor();
}

void IntegratedEnvironment::RestoreCharGlobalColor() {
    if (defaultBase) defaultBase->RestoreCharGlobalColor();
}

void IntegratedEnvironment::RestoreCharGlobalLight() {
    if (defaultBase) defaultBase->RestoreCharGlobalLight();
}

} // namespace game
