/// Pictures that are chosen at run time and lie in files of their own: banners, textures, materials. Hidden while there
/// is nothing to show.
#pragma once

#include "assets/loader/AssetLoads.h"
#include "core/ComponentEx.h"
#include "engine/canvas/Image.h"

#include <string>

namespace game {

class LoadAsyncImage : public ComponentEx {
    ENGINE_CLASS(LoadAsyncImage, ComponentEx)

public:
    /// Over frames, a later request takes the place of the one that is still being loaded.
    enum class Load { AtOnce, OverFrames };
    /// By asset path, in the player's quality and language. False for the path that is shown already, and for an empty
    /// one, which shows nothing.
    bool LoadAndSetPortrait(const std::string& assetPath, Load load = Load::OverFrames);
    /// Hides it.
    void SetEmptyPortrait() { Owner().SetActive(false); }
    /// Hides it, and the next request counts as new.
    void ResetPortrait();

protected:
    void OnDestroy() override;

    virtual void LoadAtOnce(const std::string& path) = 0;
    virtual engine::Routine LoadOverFrames(std::string path) = 0;

private:
    bool cacheLastSprite = true; ///< Passes over a request for the path that was asked for last.

    std::string m_lastPath;
    engine::RoutineHandle m_loading;
};

/// Element is the graphic on the same object that shows the Picture.
template <class Element, class Picture>
class LoadAsyncImageWithType : public LoadAsyncImage {
public:
    engine::Ref<Element> portrait() const { return GetComponent<Element>(); }
    /// False without the graphic.
    bool CrossFadeColor(const engine::Color& tint, float seconds, engine::FadeClock clock = engine::FadeClock::Real,
                        engine::FadePart part = engine::FadePart::ColorAndAlpha) {
        const engine::Ref<Element> element = portrait();
        if (element) element->CrossFadeColor(tint, seconds, clock, part);
        return static_cast<bool>(element);
    }

protected:
    virtual void SetPortrait(Element& element, const engine::Ref<Picture>& picture) = 0;

private:
    static constexpr AssetLoadOptions Options{.usePool = UsePool::No};

    void LoadAtOnce(const std::string& path) final { Show(SundriesFunc::LoadAsset<Picture>(path, Options)); }

    engine::Routine LoadOverFrames(std::string path) final {
        const engine::Ref<LoadAsyncImage> self = this;
        const auto picture = co_await LoadAssetAsyncOperation<Picture>::Start(path, Options);
        if (self) Show(picture);
    }

    void Show(const engine::Ref<Picture>& picture) {
        const engine::Ref<Element> element = portrait();
        if (!picture || !element) return ResetPortrait(); // the same path may be tried again
        Owner().SetActive(true);
        SetPortrait(*element, picture);
    }
};

class LoadSpriteAsyncImage : public LoadAsyncImageWithType<engine::Image, engine::Sprite> {
    ENGINE_CLASS(LoadSpriteAsyncImage, LoadAsyncImage)

protected:
    void SetPortrait(engine::Image& element, const engine::Ref<engine::Sprite>& picture) override;
};

class LoadTextureAsyncImage : public LoadAsyncImageWithType<engine::RawImage, engine::Texture> {
    ENGINE_CLASS(LoadTextureAsyncImage, LoadAsyncImage)

protected:
    void SetPortrait(engine::RawImage& element, const engine::Ref<engine::Texture>& picture) override;
};

class LoadMaterialAsyncImage : public LoadAsyncImageWithType<engine::RawImage, engine::Material> {
    ENGINE_CLASS(LoadMaterialAsyncImage, LoadAsyncImage)

protected:
    void SetPortrait(engine::RawImage& element, const engine::Ref<engine::Material>& picture) override;
};

} // namespace game
