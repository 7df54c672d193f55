/// What moves a rope's look over time. All stand on the rope's object and share its own material.
#pragma once

#include "engine/draw/scene/Renderer.h"

namespace game {

class LineRopeEffect;

/// Shows the tiles of a texture one after the other, row by row from the top left.
class LineRopeUVAni : public engine::Component {
    ENGINE_CLASS(LineRopeUVAni, engine::Component)

public:
    int tileWidthCount = 4;
    int tileHeightCount = 4;
    float fps = 10.0f;
    /// From the share of a round to the share of the tiles.
    engine::Curve curve = engine::Curve::Linear(0.0f, 0.0f, 1.0f, 1.0f);

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void Show(const engine::Vector2& offset, const engine::Vector2& tiling);

    float delta = 0.0f;
    engine::Ref<engine::Renderer> renderBase;
};

class LineRopeUVScroll : public engine::Component {
    ENGINE_CLASS(LineRopeUVScroll, engine::Component)

public:
    float uSpeed = 0.0f;
    float vSpeed = 0.0f;

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    engine::Vector2 offset;
    engine::Ref<engine::Renderer> renderBase;
};

/// Sends the share of the rope's time that has passed through curves.
class LineRopeSequence : public engine::Component {
    ENGINE_CLASS(LineRopeSequence, engine::Component)

public:
    enum class SequenceType {
        NoiseMagnitude,
        NoiseSpeed,
        Width,
        Alpha,
        Stretch,
        MainTex_Tiling_U,
        MainTex_Tiling_V,
        MainTex_Offset_U,
        MainTex_Offset_V,
        NoiseTex_Tiling_U,
        NoiseTex_Tiling_V,
        NoiseTex_Offset_U,
        NoiseTex_Offset_V,
        UVAni_Fps,
        UVScroll_USpeed,
        UVScroll_VSpeed,
        MeshWidth,
    };
    enum class TextureOffsetType { Tiling, Offset };
    enum class TextureValueType { U, V };

    struct SequenceInfo {
        ENGINE_RECORD(SequenceInfo)

        SequenceType type = SequenceType::MeshWidth;
        float multiplier = 1.0f;
        engine::Curve curve{{0.0f, 1.0f}, {1.0f, 1.0f}};
    };

    void PlaySequence(float value);
    void ChangeShaderValue(engine::PropertyName propName, float val);
    void ChangeShaderAlpha(float val);
    void ChangeTextureOffset(engine::PropertyName textureName, TextureOffsetType otype, TextureValueType vType,
                             float val);

    /// From 0 to 1; the rope writes it.
    float playValue = 0.0f;
    std::vector<SequenceInfo> listInfo;

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    void Apply(SequenceType type, float value);
    void ChangeMainTextures(TextureOffsetType otype, TextureValueType vType, float val);

    float prevValue = 0.0f;
    engine::Ref<engine::Material> curMat;
    engine::Ref<LineRopeUVAni> uvAniBase;
    engine::Ref<LineRopeUVScroll> uvScrollBase;
    engine::Ref<LineRopeEffect> lineRopeBase;
};

ENGINE_ENUM(LineRopeSequence::SequenceType)

} // namespace game
