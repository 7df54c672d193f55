/// Components that move a material's textures and values without an animation clip.
#pragma once

#include "effects/materials/MaterialChanger.h"
#include "effects/objects/EffectMarkers.h"

namespace engine {
class RawImage;
} // namespace engine

namespace game {

/// Scrolls textures of one material at constant speeds; on an actor, in step with its actions.
class MultiUVScroll : public engine::Component, public IMaterialAffectedByFrameRate {
    ENGINE_CLASS(MultiUVScroll, engine::Component)

public:
    struct TextureInfo {
        ENGINE_RECORD(TextureInfo)

        std::string propName;
        engine::Vector2 speed; ///< In sizes of the texture, a second.
        engine::Vector2 offset;
        engine::Vector2 tile{1.0f, 1.0f};
    };

    /// The template's speeds are those at 30.
    void OnChangeFrameRate(float fps) override { deltaScale = fps / 30.0f; }
    engine::Ref<engine::Material> GetTargetMaterial() const;
    /// Shows the textures unmoved. The next late step scrolls on from where they were.
    void ResetOffset() { Scroll(1.0f, Shown::Unmoved); }

protected:
    void OnCreate() override;
    void OnEnable() override { ResetOffset(); }
    void OnLateFrame() override { Scroll(deltaScale, Shown::Moved); }
    void OnDisable() override { ResetOffset(); }

private:
    enum class Shown { Moved, Unmoved };

    void Scroll(float scale, Shown shown);

    std::int32_t targetMaterialIndex = -1; // the first, if the renderer has no such one
    std::vector<TextureInfo> textureInfo;
    bool ignoreTimeScale = false;

    engine::Ref<engine::Renderer> rendererBase;
    bool isUIParticle = false; // particles on a canvas share their materials
    float deltaScale = 1.0f;
};

/// A flip-book on a mesh or a raw image. Tiles count from 1, row by row from the upper left.
class UVTileAnimation : public ComponentEx {
    ENGINE_CLASS(UVTileAnimation, ComponentEx)

public:
    void UpdateUV();

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override { UpdateUV(); }

private:
    std::int32_t tileWidthCount = 4;
    std::int32_t tileHeightCount = 4;
    float fps = 10.0f;
    engine::Curve curve = engine::Curve::Linear(0.0f, 0.0f, 1.0f, 1.0f); // from a round's time to its tiles
    std::int32_t beginFrame = 1;
    std::int32_t endFrame = 0;

    float delta = 0.0f;
    engine::Ref<engine::Renderer> renderBase;
    engine::Ref<engine::RawImage> imageBase;
};

/// Leads numbers of a material from one value to another, once.
class ShaderParamController : public engine::Component {
    ENGINE_CLASS(ShaderParamController, engine::Component)

public:
    struct SequenceInfo {
        ENGINE_RECORD(SequenceInfo)

        enum class State { Delay = 0, Duration = 1 };

        void Restart();
        /// The value after one more frame; none once its time has run out.
        std::optional<float> Advance();

        float delay = 0.0f;
        float startValue = 0.0f;
        float endValue = 0.0f;
        float duration = 0.0f;
        engine::Curve curve = engine::Curve::Linear(0.0f, 0.0f, 1.0f, 1.0f);
        std::string propName;

        DeltaImp delta{0.0f, VariationType::Decrease, false};
        State state = State::Delay;
    };

    void ResetAllInfo();
    static void ResetInfo(SequenceInfo& info) { info.Restart(); }
    void UpdateInfo(SequenceInfo& info) const;

protected:
    void OnCreate() override { renderBase = GetComponent<engine::Renderer>(); }
    void OnFirstFrame() override { ResetAllInfo(); }
    void OnFrame() override;

private:
    std::vector<SequenceInfo> listSequenceInfo;
    engine::Ref<engine::Renderer> renderBase;
};

/// Like `ShaderParamController`, for the offset of the main texture.
class UVScrollDetail : public engine::Component {
    ENGINE_CLASS(UVScrollDetail, engine::Component)

public:
    struct UVScrollInfo : ShaderParamController::SequenceInfo {
        ENGINE_DERIVED_RECORD(UVScrollInfo, SequenceInfo)

        bool enable = false;
    };

    static void ResetInfo(UVScrollInfo& info) { info.Restart(); }
    static float UpdateValue(UVScrollInfo& info) { return info.Advance().value_or(info.endValue); }

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    UVScrollInfo uInfo;
    UVScrollInfo vInfo;
    engine::Vector2 origOffset;
    engine::Ref<engine::Renderer> renderBase;
};

} // namespace game
