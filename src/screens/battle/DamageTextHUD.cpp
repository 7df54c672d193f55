#include "screens/battle/DamageTextHUD.h"

#include "battle/actors/QZActor.h"
#include "core/util/SafeGet.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Random.h"
#include "engine/canvas/Image.h"
#include "engine/draw/scene/Camera.h"
#include "screens/battle/Hud.h"

#include <numbers>

namespace game {

using engine::Ref;
using engine::Vector3;

CLASS_TABLE(DamageTextHUD, NEEDED_FIELD(aniBase), NEEDED_FIELD(damageTextImage), NEEDED_FIELD(addDamageTextImage),
            NEEDED_FIELD(criticalImage), NEEDED_FIELD(attributeImage), NEEDED_FIELD(allianceNumber),
            NEEDED_FIELD(enemyNumber), NEEDED_FIELD(healNumber), NEEDED_FIELD(addNumber), NEEDED_FIELD(criticalSprite),
            NEEDED_FIELD(attributeSprite), NEEDED_FIELD(addDamageRoot), FIELD(healSign), FIELD(pivotOffset),
            FIELD(randPositionCircle), FIELD(duplicatePivotOffset))
CLASS_TABLE(DamageTextPoolUI, NEEDED_FIELD(baseObject))

namespace {

/// Draws from a generator of its own: the shared one decides hits, which must not depend on what is shown.
Vector3 PointInCircle(float radius) {
    static engine::Random random(1);
    const float angle = random.Range(0.0f, 2.0f * std::numbers::pi_v<float>);
    return Vector3{std::cos(angle), std::sin(angle), 0.0f} * (radius * std::sqrt(random.Range(0.0f, 1.0f)));
}

} // namespace

// DamageTextHUD

void DamageTextHUD::CreateDamageText(std::int32_t damage, const Ref<engine::GameObject>& location,
                                     DamageTextType textType, std::int32_t addDamage) {
    DamageTextPoolUI::CreateDamageText(damage, location, textType, addDamage);
}

void DamageTextHUD::CreateDamageText(std::int32_t damage, const Ref<QZActor>& actor, DamageTextType textType,
                                     std::int32_t addDamage) {
    DamageTextPoolUI::CreateDamageText(damage, actor, textType, addDamage);
}

void DamageTextHUD::OnCreate() {
    Base::OnCreate();
    m_groupBase = GetComponent<engine::CanvasGroup>();
    m_listAniClipName = Hud::ClipNames(aniBase);
    m_mainCamera = engine::Camera::Main();
}

void DamageTextHUD::OpenUI(std::int32_t damage, std::int32_t addDamage, const Vector3& position,
                           DamageTextType textType, const Ref<DamageTextPoolUI>& parentPoolBase) {
    m_groupBase->SetAlpha(1.0f);
    SetDamage(damage, addDamage, position, textType);
    m_parentPoolBase = parentPoolBase;
    m_doOpen = true;
    const bool isCritical = HasAny(textType, DamageTextType::Critical | DamageTextType::HealCritical);
    aniBase->Stop(); // the last use may have a frame of its clip left
    m_delta.Reset(Hud::PlayClip(aniBase, m_listAniClipName, isCritical ? 1 : 0), VariationType::Decrease, true);
    m_attachActor = nullptr;
}

void DamageTextHUD::OpenUI(std::int32_t damage, std::int32_t addDamage, const Ref<QZActor>& actor,
                           DamageTextType textType, const Ref<DamageTextPoolUI>& parentPoolBase) {
    OpenUI(damage, addDamage, actor->Owner().Position(), textType, parentPoolBase);
    m_attachActor = actor;
    m_startLocalPosition = Owner().LocalPosition();
    m_startPivotCount = actor->IncreaseDamageTextActiveCount(textType);
    UpdatePosition();
}

void DamageTextHUD::SetDamage(std::int32_t damage, std::int32_t addDamage, const Vector3& position,
                              DamageTextType textType) {
    using enum DamageTextType;
    m_damageTextType = textType;
    Owner().SetLocalPosition({});
    if (!m_mainCamera) m_mainCamera = engine::Camera::Main(); // the pool may be older than the stage's camera
    if (!m_mainCamera) return;
    Owner().SetPosition(Hud::OnCanvas(*m_mainCamera, position + pivotOffset));
    Owner().SetLocalPosition(Owner().LocalPosition() + PointInCircle(randPositionCircle));

    if (HasAny(textType, Alliance))
        ShowDamageUI(damageTextImage, damage, allianceNumber);
    else if (HasAny(textType, Enemy))
        ShowDamageUI(damageTextImage, damage, enemyNumber);
    else if (HasAny(textType, Heal))
        ShowDamageUI(damageTextImage, damage, healNumber);
    if (addDamage >= 1) ShowDamageUI(addDamageTextImage, addDamage, addNumber);
    addDamageRoot->SetActive(addDamage >= 1);
    SundriesFunc::SetActive(healSign, HasAny(textType, Heal));
    ShowMark(*criticalImage, criticalSprite, Critical, HealCritical);
    ShowMark(*attributeImage, attributeSprite, Burn, Poison);
}

void DamageTextHUD::ShowMark(engine::Image& image, const Sprites& sprites, DamageTextType first,
                             DamageTextType second) const {
    const bool isShown = HasAny(m_damageTextType, first | second);
    if (isShown) image.SetSprite(SundriesFunc::SafeGet(sprites, HasAny(m_damageTextType, first) ? 0 : 1));
    image.Owner().SetActive(isShown);
}

void DamageTextHUD::ShowDamageUI(const Digits& images, std::int32_t value, const Sprites& sprites) {
    std::int64_t largest = 0;
    for (size_t digit = 0; digit < images.size() && largest < value; ++digit)
        largest = largest * 10 + 9;
    std::int64_t rest = std::abs(std::min<std::int64_t>(value, largest));
    for (const Ref<engine::Image>& image : images) {
        image->SetSprite(SundriesFunc::SafeGet(sprites, rest % 10));
        image->Owner().SetActive(rest > 0);
        rest /= 10;
    }
}

void DamageTextHUD::UpdatePosition() {
    if (!m_attachActor) return;
    const std::int32_t steps = m_attachActor->CurrentDamageTextActiveCount(m_damageTextType) - m_startPivotCount;
    Owner().SetLocalPosition(m_startLocalPosition + Vector3::Up() * (static_cast<float>(steps) * duplicatePivotOffset));
}

void DamageTextHUD::OnFrame() {
    if (!m_doOpen || m_groupBase->Alpha() <= 0.0f) return;
    m_delta.Update(1.0f);
    if (m_delta.isActive()) return UpdatePosition();
    m_groupBase->SetAlpha(0.0f);
    m_doOpen = false;
    if (m_parentPoolBase)
        m_parentPoolBase->Destroy(this);
    else
        Close(Tween::No);
}

// DamageTextPoolUI

void DamageTextPoolUI::CreateDamageText(std::int32_t damage, const Ref<engine::GameObject>& location,
                                        DamageTextType textType, std::int32_t addDamage) {
    if (const Ref<DamageTextPoolUI> pool = Instance()) pool->Create(damage, location, textType, addDamage);
}

void DamageTextPoolUI::CreateDamageText(std::int32_t damage, const Ref<QZActor>& actor, DamageTextType textType,
                                        std::int32_t addDamage) {
    if (const Ref<DamageTextPoolUI> pool = Instance()) pool->Create(damage, actor, textType, addDamage);
}

void DamageTextPoolUI::Create(std::int32_t damage, const Ref<engine::GameObject>& location, DamageTextType textType,
                              std::int32_t addDamage) {
    const Ref<DamageTextHUD> text = Take();
    text->OpenUI(damage, addDamage, location->Position(), textType, this);
    if (text->Owner().Parent().Get() != &Owner()) text->Owner().SetParent(&Owner());
}

void DamageTextPoolUI::Create(std::int32_t damage, const Ref<QZActor>& actor, DamageTextType textType,
                              std::int32_t addDamage) {
    const Ref<DamageTextHUD> text = Take();
    text->OpenUI(damage, addDamage, actor, textType, this);
    BringToFront(*text);
}

void DamageTextPoolUI::Destroy(const Ref<DamageTextHUD>& textBase) {
    std::erase(m_listUsed, textBase);
    m_listUnused.insert(m_listUnused.begin(), textBase);
}

} // namespace game
