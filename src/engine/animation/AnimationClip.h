/// What moves over time: curves for the fields of objects and components, bones, and calls at certain moments.
///
///     // UI/Show.anim
///     AnimationClip {
///         m_wrap = Once
///         m_curves = [
///             { field = "position.y" keys = [(0, -40), (0.3, 0)] }
///             { path = "Body/Title" component = "CanvasGroup" field = "m_alpha" keys = [(0, 0), (0.3, 1)] }
///             { path = "Body" field = "active" keys = [(0, 0), (0.1, 1)] }
///         ]
///         m_assets = [
///             { path = "Icon" component = "Image" field = "m_sprite" keys = [{ time = 0 asset = "UI/Blink" }] }
///         ]
///         m_events = [{ time = 0.2 method = "PlaySound" argument = "Whoosh" }]
///     }
///
/// Bones have too many keys for a text; theirs are an animation in a model's file:
///
///     // Actor/Sprout/Ani/run.anim
///     AnimationClip { m_bones = "Actor/Biped/Run" m_wrap = Loop }
#pragma once

#include "engine/animation/BoneTracks.h"
#include "engine/classes/EnumTable.h"
#include "engine/objects/Asset.h"

namespace engine {

struct AssetSource;

/// What follows the clip's end.
enum class WrapMode {
    Once = 1,         ///< It stops there, and begins anew when played again.
    Loop = 2,         ///< It begins anew.
    PingPong = 4,     ///< It goes back and forth.
    ClampForever = 8, ///< It stays there and still counts as playing.
};
ENGINE_ENUM(WrapMode)

/// One number over time. Flags and members of enumerations change at the keys, all others in between too.
struct ClipCurve {
    ENGINE_RECORD(ClipCurve)

    std::string path;      ///< From the player's object; empty for itself.
    std::string component; ///< The first of that class; empty for the object's own: position, rotation (degrees), scale
                           ///< with .x, .y or .z behind them, and active.
    std::string field;     ///< Any saved one, with its parts: "m_color.a", "m_anchoredPosition.x", "m_price.m_count".
    Curve keys;
};

/// An asset at a time, until the next one.
struct ClipAssetKey {
    ENGINE_RECORD(ClipAssetKey)

    float time = 0.0f;
    std::string asset;

    AssetRef<Object> loaded;
};

struct ClipAssets {
    ENGINE_RECORD(ClipAssets)

    std::string path;
    std::string component;
    std::string field;
    std::vector<ClipAssetKey> keys; ///< By time.
};

/// Calls a method on every component of the player's object that has it.
struct ClipEvent {
    ENGINE_RECORD(ClipEvent)

    float time = 0.0f;
    std::string method;
    std::optional<std::string> argument; ///< Numbers and flags are written as text too: "0.5", "true".
    AssetRef<Asset> asset;               ///< The argument of a method that takes one.
};

class AnimationClip : public DataAsset {
    ENGINE_CLASS(AnimationClip, DataAsset)

public:
    /// In seconds: as written, or up to the last key or event.
    float Length() const { return m_length; }
    float FrameRate() const { return m_frameRate; }
    WrapMode Wrap() const { return m_wrap; }

    Ref<BoneTracks> Bones() const { return m_bones; }
    const std::vector<ClipCurve>& Curves() const { return m_curves; }
    const std::vector<ClipAssets>& Assets() const { return m_assets; }
    const std::vector<ClipEvent>& Events() const { return m_events; }

    static Ref<AnimationClip> Make(const Ref<BoneTracks>& bones, WrapMode wrap);
    static Ref<Object> Read(const AssetSource& source);
    void OnLoaded() override;

private:
    float m_length = 0.0f;
    float m_frameRate = 60.0f;
    WrapMode m_wrap = WrapMode::Once;
    AssetRef<BoneTracks> m_bones;
    std::vector<ClipCurve> m_curves;
    std::vector<ClipAssets> m_assets;
    std::vector<ClipEvent> m_events;
};
void RegisterAnimationAssets();

} // namespace engine
