/*
 * Compares the current language with the keys of the variants, once for each object.
 * LocalizeObject hands the matching asset to an event in OnCreate, while LocalizeSceneObject
 * switches scene objects on and off in OnFirstFrame.
 */
#include "tables/localize/LocalizeObject.h"

#include "core/scene/SceneObjects.h"
#include "tables/localize/LocalizationManager.h"

#include <algorithm>

namespace game {

using VariantAndSprite = VariantAndObject<engine::Sprite>;
using VariantAndAudioClip = VariantAndObject<engine::AudioClip>;

CLASS_TABLE(VariantAndSceneObject, FIELD(m_Key), FIELD(m_SceneObject))
CLASS_TABLE(LocalizeSceneObject, FIELD(m_Fallback), FIELD(m_Variants))

// clang-format off: it takes these for the start of what follows
template <>
CLASS_TABLE(VariantAndSprite, FIELD(m_Key), FIELD(m_Object))
template <>
CLASS_TABLE(VariantAndAudioClip, FIELD(m_Key), FIELD(m_Object))
template <>
CLASS_TABLE(LocalizeSprite, FIELD(m_Fallback), FIELD(m_Variants), FIELD(m_OnCreation))
template <>
CLASS_TABLE(LocalizeAudioClip, FIELD(m_Fallback), FIELD(m_Variants), FIELD(m_OnCreation))
// clang-format on

template <class Content>
void LocalizeObject<Content>::OnCreate() {
    const std::string& language = LocalizationManager::Instance().currentLanguage();
    const auto variant = std::ranges::find(m_Variants, language, &VariantAndObject<Content>::m_Key);
    engine::Ref<Content> object = m_Fallback;
    // A variant without an asset falls back like a missing one. If the fallback is empty too, the
    // event isn't called.
    if (variant != m_Variants.end() && variant->m_Object) object = variant->m_Object;
    if (object) m_OnCreation.Call(object);
}

// The body of OnCreate stands only in this source, so a further Content type needs its own
// instantiation here.
template class LocalizeObject<engine::Sprite>;
template class LocalizeObject<engine::AudioClip>;

void LocalizeSceneObject::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    const std::string& language = LocalizationManager::Instance().currentLanguage();
    bool hasVariant = false;
    for (const VariantAndSceneObject& variant : m_Variants) {
        const bool isCurrent = variant.m_Key == language;
        hasVariant |= isCurrent;
        SundriesFunc::SetActive(variant.m_SceneObject, isCurrent);
    }
    // The fallback is only switched on here, not off: with a matching variant it stays as the
    // template has it.
    if (!hasVariant) SundriesFunc::SetActive(m_Fallback, true);
}

} // namespace game
