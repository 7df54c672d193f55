#include "battle/hits/MAHitMaterial.h"

#include "engine/draw/scene/MeshRenderer.h"
#include "engine/draw/scene/SkinnedRenderer.h"
#include "engine/objects/Clock.h"

namespace game {

CLASS_TABLE_NAMED("MAHitMaterial.HitMaterialData", MAHitMaterial::HitMaterialData, FIELD(allianceColor),
                  FIELD(enenyColor), FIELD(power), FIELD(duration), FIELD(maxPower), FIELD(maxDuration),
                  FIELD(timeCurve))
CLASS_TABLE(MAHitMaterial, FIELD(hitPram), FIELD(rendererBase), FIELD(mainColorPropertyName),
            FIELD(mainInstensityPropertyName))

void MAHitMaterial::OnCreate() {
    ComponentEx::OnCreate();
    // A body that went to its pool in mid-flash or in the shade must not take that for its own colour.
    hitDelta = 0.0f;
    m_baseModifyColor = engine::Color::White();
    RestoreHitColor();
    if (!originalMaterial) InitializeRenderBase();
}

void MAHitMaterial::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    if (!rendererBase) InitializeRenderBase();
}

void MAHitMaterial::InitializeRenderBase() {
    constexpr auto Everywhere = engine::Search::WithInactive;
    if (!rendererBase) rendererBase = Owner().GetComponentInChildren<engine::SkinnedRenderer>(Everywhere);
    if (!rendererBase) rendererBase = Owner().GetComponentInChildren<engine::MeshRenderer>(Everywhere);
    if (!rendererBase) return;
    originalMaterial = rendererBase->OwnMaterial();
    InitializeHitColor();
}

void MAHitMaterial::InitializeHitColor() {
    if (!originalMaterial) return;
    if (originalMaterial->HasProperty(mainColorPropertyName))
        originalColor = originalMaterial->GetColor(mainColorPropertyName);
    if (originalMaterial->HasProperty(mainInstensityPropertyName))
        origInstensity = originalMaterial->GetFloat(mainInstensityPropertyName);
}

void MAHitMaterial::SetBaseModifyColor(const engine::Color& color) {
    if (color == m_baseModifyColor) return;
    m_baseModifyColor = color;
    needUpdateBaseColor = true;
}

const MAHitMaterial::HitMaterialData& MAHitMaterial::CurrentFlash() const {
    static const HitMaterialData usual;
    const auto index = static_cast<size_t>(hitType);
    return index < hitPram.size() ? hitPram[index] : usual;
}

void MAHitMaterial::OnHit(bool isAlliance, bool isCritical, float damageProb) {
    if (damageProb <= 0.0f || !originalMaterial) return;
    hitType = isCritical ? HitType::Critical : HitType::Basic;
    hitDuration = hitDelta = CurrentFlash().duration;
    m_isAlliance = isAlliance;
}

void MAHitMaterial::UpdateHit() {
    if (hitDelta <= 0.0f || needUpdateBaseColor) {
        RestoreHitColor();
        needUpdateBaseColor = false;
        return;
    }
    hitDelta = std::max(0.0f, hitDelta - engine::Clock::Delta());
    if (!originalMaterial) return;

    const HitMaterialData& flash = CurrentFlash();
    const float weight = flash.timeCurve.Evaluate(1.0f - hitDelta / hitDuration);
    const engine::Color& peak = m_isAlliance ? flash.allianceColor : flash.enenyColor;
    originalMaterial->SetColor(mainColorPropertyName, Lerp(originalColor * m_baseModifyColor, peak, weight));
    originalMaterial->SetFloat(mainInstensityPropertyName, engine::Lerp(origInstensity, flash.power, weight));
}

void MAHitMaterial::RestoreHitColor() {
    if (!originalMaterial) return;
    if (originalMaterial->HasProperty(mainColorPropertyName))
        originalMaterial->SetColor(mainColorPropertyName, originalColor * m_baseModifyColor);
    if (originalMaterial->HasProperty(mainInstensityPropertyName))
        originalMaterial->SetFloat(mainInstensityPropertyName, origInstensity);
}

} // namespace game
