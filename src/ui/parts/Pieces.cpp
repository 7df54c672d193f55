/*
 * Writes to the pieces of a template and passes over those that are absent, so that parts need no
 * checks of their own. `GaugeSound` holds at most one play: `Play` and `Loop` stop the one before
 * and keep the new source with its id for `Stop`.
 */
#include "ui/parts/Pieces.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "assets/loader/AssetLoads.h"
#include "core/sound/SoundMng.h"
#include "engine/canvas/TextHolder.h"
#include "engine/sound/AudioSource.h"

namespace game::Parts {

bool Show(const ObjectRef& object, bool isShown) {
    if (!object) return false;
    object->SetActive(isShown);
    return true;
}

bool SetText(const TextRef& text, std::string literal) {
    if (!text) return false;
    text->SetText(std::move(literal));
    return true;
}

bool SetTextKey(const TextRef& text, std::string_view key, std::vector<engine::FormatArgument> arguments) {
    // An empty key is never looked up. `SetText` still tells whether the text is there.
    if (key.empty()) return SetText(text, {});
    if (!text) return false;
    text->SetTextByTableID(std::string(key), std::move(arguments));
    return true;
}

bool SetPlayersText(const TextRef& text, std::string literal) {
    // Switched off before the text is set, so its tags aren't followed even once. Nothing here
    // switches it on again, so the label stays that way for later texts.
    if (engine::TextHolder* label = text ? text->label() : nullptr) label->SetMarkup(engine::TextMarkup::Off);
    return SetText(text, std::move(literal));
}

bool SetFill(const ImageRef& image, float amount) {
    if (!image) return false;
    // A value outside 0 to 1 is brought to the nearer end: 12 of 10, or 1.2, gives a full image.
    image->SetFillAmount(engine::Clamp01(amount));
    return true;
}

bool SetSprite(const ImageRef& image, const Ref<engine::Sprite>& sprite) {
    if (!image || !sprite) return false;
    image->SetSprite(sprite);
    return true;
}

bool SetPicture(const Ref<LoadSpriteInSpriteAtlasImage>& loader, std::string_view path) {
    if (!loader) return false;
    loader->LoadAndSetPortrait(SundriesFunc::GetAssetPath(path, ".png"));
    // True says that the loader was there, not that a picture was found.
    return true;
}

void GaugeSound::Play(const Ref<engine::AudioClip>& clip) {
    Stop();
    if (clip) Keep(SoundMng::Instance().PlaySound(clip));
}

void GaugeSound::Loop(const Ref<engine::AudioClip>& clip) {
    // Comes before the check of the clip, so a null clip still silences the sound before it.
    Stop();
    if (clip) Keep(SoundMng::Instance().PlaySound(clip, 1.0f, 1.0f, SoundMng::Repeat::Forever));
}

void GaugeSound::Stop() {
    // The id limits this to the play that was started here, even if the source has another sound
    // by now.
    if (m_source) SoundMng::Instance().StopSound(m_source, m_playID);
    m_source = nullptr;
}

void GaugeSound::Keep(const Ref<engine::AudioSource>& source) {
    m_source = source;
    m_playID = SoundMng::Instance().GetUniqueID(source);
}

} // namespace game::Parts
