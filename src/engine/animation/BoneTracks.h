/// The dense keys that move a skeleton, as a model's file has them. Clips play them.
#pragma once

#include "engine/math/Vector4.h"
#include "engine/objects/Asset.h"

#include <string>
#include <vector>

namespace engine {

enum class BoneChannel : uint8_t { Position, Rotation, Scale };

/// What lies between two keys: a straight line, or the earlier key's value.
enum class KeyBlend : uint8_t { Linear, Step };

struct BoneTrack {
    std::string bone; ///< The first object of that name, from the player's own on.
    BoneChannel channel = BoneChannel::Rotation;
    KeyBlend blend = KeyBlend::Linear;
    size_t timeline = 0;
    std::vector<Vector4> values; ///< One for each of its times: a vector or a quaternion, relative to the parent.
};

/// The rising times of keys. Tracks that were sampled together share one.
using Timeline = std::vector<float>;

class BoneTracks : public Asset {
    ENGINE_CLASS(BoneTracks, Asset)

public:
    /// Raises an Error for a track whose values don't match its timeline.
    static Ref<BoneTracks> Make(std::string name, std::vector<Timeline> timelines, std::vector<BoneTrack> tracks);

    /// In seconds, up to the last key.
    float Length() const;
    const std::vector<BoneTrack>& Tracks() const { return m_tracks; }

    /// Reads tracks at one time, and searches their timeline only when it isn't that of the track before.
    class Sampler {
    public:
        Sampler(const BoneTracks& tracks, float time) : m_timelines(tracks.m_timelines), m_time(time) {}

        /// Held before the first and after the last key. A rotation is a little short between keys.
        Vector4 ValueOf(const BoneTrack& track) {
            if (track.timeline != m_timeline) Seek(track.timeline);
            const Vector4& from = track.values[m_key];
            if (m_factor == 0.0f || track.blend == KeyBlend::Step) return from;
            return from * (1.0f - m_factor) + track.values[m_key + 1] * m_factor;
        }

    private:
        void Seek(size_t timeline);

        const std::vector<Timeline>& m_timelines;
        float m_time;
        size_t m_timeline = SIZE_MAX;
        size_t m_key = 0;
        float m_factor = 0.0f;
    };

protected:
    BoneTracks() = default;
    ~BoneTracks() override = default;

private:
    std::vector<Timeline> m_timelines;
    std::vector<BoneTrack> m_tracks;
};

} // namespace engine
