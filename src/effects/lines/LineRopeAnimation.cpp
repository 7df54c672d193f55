/*
 * Animates the look of a rope through the material of its renderer. LineRopeUVAni steps through
 * the tiles of a sheet and LineRopeUVScroll slides the texture, both by writing the same offset
 * values. LineRopeSequence turns one number, playValue, into many settings by way of curves; some
 * go to the material, others into the fields of the rope and of the two other components, which
 * use them when they next run.
 */
#include "effects/lines/LineRopeAnimation.h"

#include "effects/lines/LineRopeEffect.h"
#include "effects/objects/EffectMarkers.h"
#include "engine/base/Saturate.h"
#include "engine/objects/Clock.h"

namespace game {

ENUM_TABLE(LineRopeSequence::SequenceType, MEMBER(NoiseMagnitude), MEMBER(NoiseSpeed), MEMBER(Width), MEMBER(Alpha),
           MEMBER(Stretch), MEMBER(MainTex_Tiling_U), MEMBER(MainTex_Tiling_V), MEMBER(MainTex_Offset_U),
           MEMBER(MainTex_Offset_V), MEMBER(NoiseTex_Tiling_U), MEMBER(NoiseTex_Tiling_V), MEMBER(NoiseTex_Offset_U),
           MEMBER(NoiseTex_Offset_V), MEMBER(UVAni_Fps), MEMBER(UVScroll_USpeed), MEMBER(UVScroll_VSpeed),
           MEMBER(MeshWidth))
CLASS_TABLE(LineRopeUVAni, FXAssistComponent, FIELD(tileWidthCount), FIELD(tileHeightCount), FIELD(fps), FIELD(curve))
CLASS_TABLE(LineRopeUVScroll, FXAssistComponent, FIELD(uSpeed), FIELD(vSpeed))
CLASS_TABLE_NAMED("LineRopeSequence.SequenceInfo", LineRopeSequence::SequenceInfo, FIELD(type), FIELD(multiplier),
                  FIELD(curve))
CLASS_TABLE(LineRopeSequence, FXAssistComponent, FIELD(listInfo))

namespace {

engine::Ref<engine::Material> RopeMaterialOf(const engine::Ref<engine::Renderer>& renderer) {
    return renderer ? renderer->OwnMaterial() : nullptr;
}

// LineRopeUVAni and LineRopeUVScroll both end here, so on one rope the offset written last is the
// one that counts.
void SetRopeUvOffset(const engine::Ref<engine::Material>& material, const engine::Vector2& offset) {
    if (!material) return;
    material->SetFloat("_UOffset", offset.x);
    material->SetFloat("_VOffset", offset.y);
}

} // namespace

void LineRopeUVAni::OnCreate() {
    // Only the end behind the last key is made to loop; the one before the first key stays as it
    // was set.
    curve.SetEnds(curve.Before(), engine::CurveEnd::Loop);
    renderBase = GetComponent<engine::Renderer>();
}

void LineRopeUVAni::OnFrame() {
    // Counts of 0 would be divided by below, for the tile size and for the row.
    if (!renderBase || tileWidthCount <= 0 || tileHeightCount <= 0) return;
    // This is the whole time so far, and the period is worked out anew from fps in each frame, so
    // a change of fps can jump to another tile.
    delta += engine::Clock::Delta();
    const engine::Vector2 counts{static_cast<float>(tileWidthCount), static_cast<float>(tileHeightCount)};
    const float period = counts.x * counts.y / fps;
    // At 0 fps the period is not usable, and the first tile is held.
    const float phase = fps == 0.0f ? 0.0f : curve.Evaluate(std::fmod(delta, period) / period);
    // Take 4 by 2 tiles at 8 fps, a period of 1 second, and a curve that returns its input. After
    // 0.625 seconds the index is 5, which is row 1, column 1. The offset becomes 0.25 and 1 - 0.5
    // - 0.5 = 0, as rows count down from the high end of V.
    const auto [row, column] = std::div(engine::ToInt32(counts.x * counts.y * phase), tileWidthCount);
    const engine::Vector2 tile{1.0f / counts.x, 1.0f / counts.y};
    Show({static_cast<float>(column) * tile.x, 1.0f - tile.y - static_cast<float>(row) * tile.y}, tile);
}

// The counted time is kept, so the tiles go on from there when the component runs again.
void LineRopeUVAni::OnDisable() {
    Show({}, {});
}

void LineRopeUVAni::Show(const engine::Vector2& offset, const engine::Vector2& tiling) {
    const auto material = RopeMaterialOf(renderBase);
    if (!material) return;
    SetRopeUvOffset(material, offset);
    material->SetFloat("_UTiling", tiling.x);
    material->SetFloat("_VTiling", tiling.y);
}

void LineRopeUVScroll::OnCreate() {
    renderBase = GetComponent<engine::Renderer>();
}

void LineRopeUVScroll::OnFrame() {
    if (!renderBase) return;
    // Adds up step by step, so a speed changed by LineRopeSequence alters the pace without a jump.
    offset += engine::Vector2{uSpeed, vSpeed} * engine::Clock::Delta();
    SetRopeUvOffset(RopeMaterialOf(renderBase), offset);
}

// Clears the offset in the material but not the field, from which the next OnFrame continues.
void LineRopeUVScroll::OnDisable() {
    SetRopeUvOffset(RopeMaterialOf(renderBase), {});
}

// Any of these may be absent; Apply then passes over the settings meant for it.
void LineRopeSequence::OnCreate() {
    lineRopeBase = GetComponent<LineRopeEffect>();
    uvAniBase = GetComponent<LineRopeUVAni>();
    uvScrollBase = GetComponent<LineRopeUVScroll>();
    curMat = RopeMaterialOf(GetComponent<engine::MeshRenderer>());
}

void LineRopeSequence::OnFirstFrame() {
    // Differs from a playValue of 0, so that the start of the curves is applied too and not taken
    // for already played.
    prevValue = -1.0f;
}

void LineRopeSequence::OnFrame() {
    // The curves are read only when the number changes, so a setting that something else writes in
    // between stays until then.
    if (playValue != prevValue) PlaySequence(playValue);
}

// Remembers the value it was given: after a direct call with another value than playValue, the
// next OnFrame plays playValue again.
void LineRopeSequence::PlaySequence(float value) {
    prevValue = value;
    // Entries apply in list order, so of two with the same type the later one wins. A curve at 0.5
    // with a multiplier of 3 sets 1.5.
    for (const SequenceInfo& info : listInfo)
        Apply(info.type, info.curve.Evaluate(value) * info.multiplier);
}

void LineRopeSequence::Apply(SequenceType type, float value) {
    using enum SequenceType;
    using enum TextureOffsetType;
    using enum TextureValueType;
    switch (type) {
    case NoiseMagnitude:
        return ChangeShaderValue("_NoiseMag", value);
    case NoiseSpeed:
        return ChangeShaderValue("_NoiseSpeed", value);
    case Width:
        return ChangeShaderValue("_Width", value);
    case Alpha:
        return ChangeShaderAlpha(value);
    case MainTex_Tiling_U:
        return ChangeMainTextures(Tiling, U, value);
    case MainTex_Tiling_V:
        return ChangeMainTextures(Tiling, V, value);
    case MainTex_Offset_U:
        return ChangeMainTextures(Offset, U, value);
    case MainTex_Offset_V:
        return ChangeMainTextures(Offset, V, value);
    case NoiseTex_Tiling_U:
        return ChangeTextureOffset("_NoiseTex", Tiling, U, value);
    case NoiseTex_Tiling_V:
        return ChangeTextureOffset("_NoiseTex", Tiling, V, value);
    case NoiseTex_Offset_U:
        return ChangeTextureOffset("_NoiseTex", Offset, U, value);
    case NoiseTex_Offset_V:
        return ChangeTextureOffset("_NoiseTex", Offset, V, value);
    case Stretch:
        if (lineRopeBase) lineRopeBase->stretchRatio = value;
        return;
    case MeshWidth:
        // A curve that dips below 0 gives a width of 0, not a negative one.
        if (lineRopeBase) lineRopeBase->lineWidth = std::max(value, 0.0f);
        return;
    case UVAni_Fps:
        // Whole frames only: 12.7 becomes 12, and 0.6 becomes 0, which holds the first tile.
        if (uvAniBase) uvAniBase->fps = std::trunc(value);
        return;
    case UVScroll_USpeed:
        if (uvScrollBase) uvScrollBase->uSpeed = value;
        return;
    case UVScroll_VSpeed:
        if (uvScrollBase) uvScrollBase->vSpeed = value;
        return;
    }
}

void LineRopeSequence::ChangeShaderValue(engine::PropertyName propName, float val) {
    if (curMat) curMat->SetFloat(propName, val);
}

// Red, green and blue are read back from the material, so only the alpha changes.
void LineRopeSequence::ChangeShaderAlpha(float val) {
    if (curMat) curMat->SetColor("_TintColor", curMat->GetColor("_TintColor").WithAlpha(val));
}

// Both textures get the same value, so that the alpha stays in line with the picture.
void LineRopeSequence::ChangeMainTextures(TextureOffsetType otype, TextureValueType vType, float val) {
    ChangeTextureOffset("_MainTex", otype, vType, val);
    ChangeTextureOffset("_AlphaTex", otype, vType, val);
}

// Tiling and offset are set together, so the current four numbers are read, one is replaced and
// all are written back. Tiling U of 2 turns a tiling of (1, 1) into (2, 1) and leaves the offset
// as it was.
void LineRopeSequence::ChangeTextureOffset(engine::PropertyName textureName, TextureOffsetType otype,
                                           TextureValueType vType, float val) {
    if (!curMat) return;
    engine::TextureTiling place = curMat->GetTiling(textureName);
    engine::Vector2& pair = otype == TextureOffsetType::Tiling ? place.tiling : place.offset;
    (vType == TextureValueType::U ? pair.x : pair.y) = val;
    curMat->SetTiling(textureName, place);
}

} // namespace game
