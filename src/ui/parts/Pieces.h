/// What parts write to: objects, texts and images that a template may leave unbound. Each function passes an absent
/// piece over, and tells whether the piece was there.
#pragma once

#include "core/util/SafeGet.h"
#include "engine/canvas/Image.h"
#include "engine/objects/GameObject.h"
#include "tables/GTableMng.h"
#include "tables/TableEnum.h"
#include "tables/localize/LocalizeText.h"

namespace engine {
class AudioClip;
class AudioSource;
} // namespace engine

namespace game {
class LoadSpriteInSpriteAtlasImage;
}

namespace game::Parts {

using engine::Ref;
using SundriesFunc::SafeGet;
using ObjectRef = Ref<engine::GameObject>;
using TextRef = Ref<LocalizeText>;
using ImageRef = Ref<engine::Image>;
using SpriteRef = engine::AssetRef<engine::Sprite>;
using SoundRef = engine::AssetRef<engine::AudioClip>;

bool Show(const ObjectRef& object, bool isShown);
/// The object that the component belongs to.
template <std::derived_from<engine::Component> T>
bool Show(const Ref<T>& component, bool isShown) {
    return component && Show(ObjectRef(&component->Owner()), isShown);
}
inline void Show(const engine::Component* part, bool isShown) {
    part->Owner().SetActive(isShown);
}
/// The component alone.
template <std::derived_from<engine::Component> T>
bool Enable(const Ref<T>& component, bool isEnabled) {
    if (component) component->SetEnabled(isEnabled);
    return static_cast<bool>(component);
}

/// Shows the text itself, not the one that it is the key of.
bool SetText(const TextRef& text, std::string literal);
/// An empty key gives the empty text, and a text that is no key shows itself.
bool SetTextKey(const TextRef& text, std::string_view key, std::vector<engine::FormatArgument> arguments = {});
/// What a player wrote: tags in it are shown, not followed.
bool SetPlayersText(const TextRef& text, std::string literal);

bool SetFill(const ImageRef& image, float amount);
/// False, and nothing changed, also without the sprite.
bool SetSprite(const ImageRef& image, const Ref<engine::Sprite>& sprite);
/// By a path as tables have it, short or full; an empty one shows no picture.
bool SetPicture(const Ref<LoadSpriteInSpriteAtlasImage>& loader, std::string_view path);

/// The field, which gets the component of the part's own object if the template has left it empty.
template <class T>
const Ref<T>& Own(const engine::Component* part, Ref<T>& field) {
    if (!field) field = part->GetComponent<T>();
    return field;
}

/// Null without the row.
template <TableRow Row>
const Row* RowOf(typename Row::Key key) {
    return GTableMng::Instance().Key2Item<Row>(key);
}

/// The entry at the index, or at the nearer end; a default value for an empty list.
template <class T>
T Nearest(const std::vector<T>& list, std::int32_t index) {
    if (list.empty()) return {};
    return list[std::min(static_cast<size_t>(std::max(index, 0)), list.size() - 1)];
}

template <class T>
bool Contains(const std::vector<T>& list, const T& value) {
    return std::ranges::find(list, value) != list.end();
}

/// The sound of a gauge while it moves.
class GaugeSound {
public:
    // Both stop the one before.
    void Play(const Ref<engine::AudioClip>& clip);
    void Loop(const Ref<engine::AudioClip>& clip);
    void Stop();

private:
    void Keep(const Ref<engine::AudioSource>& source);

    Ref<engine::AudioSource> m_source;
    int m_playID = 0; // the source goes on to other sounds
};

} // namespace game::Parts
