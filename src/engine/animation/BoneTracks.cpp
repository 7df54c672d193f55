/*
 * Checks the keys of a skeleton and finds those around a given moment. Make ensures what the
 * Sampler relies on: as many values as times in each track, and neighbouring rotations on the same
 * side. Seek leaves a key and a factor from which ValueOf blends.
 */
#include "engine/animation/BoneTracks.h"
#include "engine/base/Error.h"

namespace engine {

CLASS_TABLE(BoneTracks)

Ref<BoneTracks> BoneTracks::Make(std::string name, std::vector<Timeline> timelines, std::vector<BoneTrack> tracks) {
    for (BoneTrack& track : tracks) {
        if (track.timeline >= timelines.size() || track.values.empty() ||
            track.values.size() != timelines[track.timeline].size())
            throw Error("the keys of \"" + track.bone + "\" in \"" + name + "\" don't match their times");
        if (track.channel != BoneChannel::Rotation) continue;
        // With neighbours on the same side, a straight line between them takes the short way.
        for (size_t key = 1; key < track.values.size(); ++key)
            if (Dot(track.values[key - 1], track.values[key]) < 0.0f) track.values[key] = track.values[key] * -1.0f;
    }
    auto* made = new BoneTracks;
    made->SetName(std::move(name));
    made->m_timelines = std::move(timelines);
    made->m_tracks = std::move(tracks);
    return made;
}

float BoneTracks::Length() const {
    float length = 0.0f;
    for (const Timeline& times : m_timelines)
        if (!times.empty()) length = std::max(length, times.back());
    return length;
}

void BoneTracks::Sampler::Seek(size_t timeline) {
    const Timeline& times = m_timelines[timeline];
    const auto next = static_cast<size_t>(std::ranges::upper_bound(times, m_time) - times.begin());
    m_timeline = timeline;
    // For times 0, 1 and 2, the moment 1.5 gives key 1 and factor 0.5. Before the first and from
    // the last key on the factor is zero, so ValueOf doesn't read past the end.
    m_key = next == 0 ? 0 : next - 1;
    m_factor = next == 0 || next == times.size() ? 0.0f : (m_time - times[m_key]) / (times[next] - times[m_key]);
}

} // namespace engine
