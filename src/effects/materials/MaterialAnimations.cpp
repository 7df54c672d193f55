/*
 * Changes the look of materials over time: scrolls textures, steps through the tiles of a sheet
 * and moves shader numbers from one value to another. The components work apart from one another.
 * Each keeps its progress in its own offsets or timers, turns it into a tiling, an offset or a
 * number, and fetches the material anew when it writes.
 */
#include "effects/materials/MaterialAnimations.h"

#include "engine/base/Saturate.h"
#include "engine/canvas/Image.h"
#include "engine/particles/ParticleSystem.h"

namespace game {

CLASS_TABLE(MultiUVScroll::TextureInfo, FIELD(propName), FIELD(speed), FIELD(offset), FIELD(tile))
CLASS_TABLE(MultiUVScroll, FXAssistComponent, FIELD(targetMaterialIndex), FIELD(textureInfo), FIELD(ignoreTimeScale))
CLASS_TABLE(UVTileAnimation, FXAssistComponent, FIELD(tileWidthCount), FIELD(tileHeightCount), FIELD(fps), FIELD(curve),
            FIELD(beginFrame), FIELD(endFrame))
CLASS_TABLE(ShaderParamController::SequenceInfo, FIELD(delay), FIELD(startValue), FIELD(endValue), FIELD(duration),
            FIELD(curve), FIELD(propName))
CLASS_TABLE(ShaderParamController, FIELD(listSequenceInfo), METHOD(ResetAllInfo))
CLASS_TABLE(UVScrollDetail::UVScrollInfo, FIELD(enable))
CLASS_TABLE(UVScrollDetail, FXAssistComponent, FIELD(uInfo), FIELD(vInfo))

namespace {

engine::PropertyName MainTexture() {
    static const engine::PropertyName name("_MainTex");
    return name;
}

} // namespace

// MultiUVScroll

void MultiUVScroll::OnCreate() {
    rendererBase = GetComponent<engine::Renderer>();
    isUIParticle = GetComponent<engine::ParticleSystem>() && GetComponent<engine::CanvasRect>();
}

engine::Ref<engine::Material> MultiUVScroll::GetTargetMaterial() const {
    if (!rendererBase) return nullptr;
    const auto pick = [this](const auto& materials) -> engine::Ref<engine::Material> {
        if (materials.empty()) return nullptr;
        // A negative index turns into a huge number here, so it falls back to the first material
        // like any other index past the end.
        const auto index = static_cast<size_t>(targetMaterialIndex);
        return materials[index < materials.size() ? index : 0];
    };
    return isUIParticle ? pick(rendererBase->SharedMaterials()) : pick(rendererBase->Materials());
}

void MultiUVScroll::Scroll(float scale, Shown shown) {
    const engine::Ref<engine::Material> material = GetTargetMaterial();
    if (!material) return;
    const float seconds = ignoreTimeScale ? engine::Clock::UnscaledDelta() : engine::Clock::Delta();
    for (TextureInfo& info : textureInfo) {
        const engine::PropertyName texture(info.propName);
        if (!material->HasProperty(texture)) continue;
        const engine::Vector2 moved = info.offset + info.speed * seconds * scale;
        // Whole rounds are dropped, which keeps the numbers small and precise: 0.9 plus 0.3 gives
        // 0.2. fmod keeps the sign, so a backward scroll stays between -1 and 0.
        info.offset = {std::fmod(moved.x, 1.0f), std::fmod(moved.y, 1.0f)};
        // The offset moves on even when it isn't shown, so a later call with Shown::Moved goes on
        // from the advanced place.
        material->SetTiling(texture, {info.tile, shown == Shown::Moved ? info.offset : engine::Vector2()});
    }
}

// UVTileAnimation

void UVTileAnimation::OnCreate() {
    ComponentEx::OnCreate();
    renderBase = GetComponent<engine::Renderer>();
    imageBase = GetComponent<engine::RawImage>();
    curve.SetEnds(curve.Before(), engine::CurveEnd::Loop);
}

void UVTileAnimation::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    UpdateUV();
}

void UVTileAnimation::UpdateUV() {
    delta += engine::Clock::Delta();
    const float first = static_cast<float>(beginFrame);
    const float count = std::max(static_cast<float>(endFrame) - first + 1.0f, 1.0f);
    const float cycle = count / fps;
    const float progress = curve.Evaluate(fps > 0.0f ? std::fmod(delta, cycle) / cycle : 0.0f);
    // Frames count from 1, tiles from 0. Frames 1 to 16 at 8 a second take 2 seconds; after 0.5 a
    // linear curve gives 0.25, and 16 * 0.25 + 1 - 1 is tile 4.
    const std::int32_t tile = engine::ToInt32(std::trunc(count * progress) + first - 1.0f);

    const std::int32_t columns = std::max(tileWidthCount, 1);
    const engine::Vector2 size{1.0f / static_cast<float>(columns),
                               1.0f / static_cast<float>(std::max(tileHeightCount, 1))};
    // Rows count from the top but v grows from the bottom, hence the subtraction. Tile 4 on a
    // sheet of 4 by 4 is column 0, row 1, so the offset is 0 and 1 - 0.25 - 0.25 = 0.5.
    const engine::Vector2 offset{static_cast<float>(tile % columns) * size.x,
                                 1.0f - size.y - static_cast<float>(tile / columns) * size.y};
    if (renderBase) {
        if (const auto material = renderBase->OwnMaterial()) material->SetTiling(MainTexture(), {size, offset});
    } else if (imageBase) {
        imageBase->SetUvRect({offset.x, offset.y, size.x, size.y});
    }
}

// ShaderParamController

void ShaderParamController::SequenceInfo::Restart() {
    state = delay > 0.0f ? State::Delay : State::Duration;
    delta.Reset(delay > 0.0f ? delay : duration, false);
}

std::optional<float> ShaderParamController::SequenceInfo::Advance() {
    if (!delta.Update(1.0f)) return std::nullopt;
    // From 2 to 6 with the curve at 0.25 gives 3. A curve that leaves the range from 0 to 1 leads
    // beyond the two values.
    if (state == State::Duration) return startValue + curve.Evaluate(1.0f - delta.ratio()) * (endValue - startValue);
    // The frame that ends the delay still gives startValue and sets the timer for the move itself,
    // which begins with the next Advance.
    if (!delta.isActive()) {
        delta.Reset(duration, false);
        state = State::Duration;
    }
    return startValue;
}

void ShaderParamController::ResetAllInfo() {
    for (SequenceInfo& info : listSequenceInfo)
        ResetInfo(info);
}

void ShaderParamController::OnFrame() {
    if (!renderBase) return;
    for (SequenceInfo& info : listSequenceInfo)
        UpdateInfo(info);
}

void ShaderParamController::UpdateInfo(SequenceInfo& info) const {
    // The timer advances even if there is no material to write to. Entries are written in the
    // order of the list, so of two with the same propName the later one wins.
    const std::optional<float> value = info.Advance();
    if (!value) return;
    if (const auto material = renderBase->OwnMaterial()) material->SetFloat(info.propName, *value);
}

// UVScrollDetail

void UVScrollDetail::OnCreate() {
    renderBase = Owner().GetComponentInChildren<engine::Renderer>(engine::Search::WithInactive);
    // An axis that isn't enabled goes on showing the offset found here.
    if (renderBase && renderBase->OwnMaterial())
        origOffset = renderBase->OwnMaterial()->GetTiling(MainTexture()).offset;
}

void UVScrollDetail::OnFirstFrame() {
    if (uInfo.enable) ResetInfo(uInfo);
    if (vInfo.enable) ResetInfo(vInfo);
}

void UVScrollDetail::OnFrame() {
    // One running axis is enough, as both are written as a pair. Once both have stopped nothing is
    // written, and the last offset stays.
    if (!renderBase || !(uInfo.delta.isActive() || vInfo.delta.isActive())) return;
    const engine::Vector2 offset{uInfo.enable ? UpdateValue(uInfo) : origOffset.x,
                                 vInfo.enable ? UpdateValue(vInfo) : origOffset.y};
    if (const auto material = renderBase->OwnMaterial())
        material->SetTiling(MainTexture(), {material->GetTiling(MainTexture()).tiling, offset});
}

} // namespace game
