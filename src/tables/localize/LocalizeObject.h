/// Chooses a picture, a sound or a part of a template by the language, once, when the object is made.
///
///     object Logo {
///         Image {}
///         LocalizeSprite {
///             m_Fallback = "UI/Logo"
///             m_Variants = [{ m_Key = Japanese m_Object = "UI/LogoJapanese" }]
///             m_OnCreation = [@/:Image.SetSprite]
///         }
///     }
#pragma once

#include "core/ComponentEx.h"
#include "engine/draw/assets/Sprite.h"
#include "engine/objects/BoundEvent.h"
#include "engine/sound/AudioClip.h"

#include <string>
#include <vector>

namespace game {

/// An asset for the language with that key.
template <class Content>
struct VariantAndObject {
    ENGINE_RECORD(VariantAndObject)
    std::string m_Key;
    engine::AssetRef<Content> m_Object;
};

/// Hands the asset of the current language to what the template binds to its event.
template <class Content>
class LocalizeObject : public engine::Component {
    ENGINE_CLASS(LocalizeObject, engine::Component)

protected:
    void OnCreate() override;

private:
    engine::AssetRef<Content> m_Fallback;
    std::vector<VariantAndObject<Content>> m_Variants;
    engine::BoundEvent<engine::Ref<Content>> m_OnCreation;
};

using LocalizeSprite = LocalizeObject<engine::Sprite>;
using LocalizeAudioClip = LocalizeObject<engine::AudioClip>;

template <>
const engine::ClassTable& VariantAndObject<engine::Sprite>::Class();
template <>
const engine::ClassTable& VariantAndObject<engine::AudioClip>::Class();
template <>
const engine::ClassTable& LocalizeSprite::Class();
template <>
const engine::ClassTable& LocalizeAudioClip::Class();

struct VariantAndSceneObject {
    ENGINE_RECORD(VariantAndSceneObject)
    std::string m_Key;
    engine::Ref<engine::GameObject> m_SceneObject;
};

/// Shows the part of the current language and hides the others.
class LocalizeSceneObject : public ComponentEx {
    ENGINE_CLASS(LocalizeSceneObject, ComponentEx)

protected:
    void OnFirstFrame() override;

private:
    engine::Ref<engine::GameObject> m_Fallback; // shown when there is none for the language
    std::vector<VariantAndSceneObject> m_Variants;
};

} // namespace game
