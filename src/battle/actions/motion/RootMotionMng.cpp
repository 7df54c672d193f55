/*
 * Parses a root-motion file into tracks by clip and hands the same shared tracks to each caller,
 * counting references by file name. The first load goes through Read into m_dicRootMotions; the
 * last FreeRootMotion moves the entry to m_listWaitDelete, from where a later load takes it back
 * without parsing. A name stands in one of the two containers at a time. FlushWaitDelete empties
 * the waiting tracks for good, and Flush does the same to those still in use.
 */
#include "battle/actions/motion/RootMotionMng.h"

#include "assets/loader/AssetLoads.h"
#include "engine/base/ByteReader.h"

namespace game {

namespace {

RootMotionMng::Track ReadTrack(engine::ByteReader& bytes) {
    // Starts with one zero place, so that the first sample read lands at index 1, its frame.
    RootMotionMng::Track track(1);
    for (size_t left = bytes.ReadCount(3 * sizeof(float)); left > 0; --left) {
        const engine::Vector3 place{bytes.ReadFloat(), bytes.ReadFloat(), bytes.ReadFloat()};
        // One test covers three numbers: a NaN or an infinity in one of them carries into the sum.
        if (!std::isfinite(place.x + place.y + place.z)) throw engine::Error("a place is no number");
        track.push_back(place);
    }
    return track;
}

} // namespace

RootMotionMng::PreloadData RootMotionMng::Read(const engine::TextAsset& asset) {
    try {
        engine::ByteReader bytes(asset.Bytes());
        PreloadData file{.fileName = asset.Name(), .dicRootMotionDatas = std::make_shared<Tracks>(), .hierarchy = {}};
        file.fps = bytes.ReadInt32();
        for (int32_t left = bytes.ReadInt32(); left > 0; --left) {
            // Read in a statement of its own, since C++ doesn't fix the order in which a call's
            // arguments are evaluated.
            const std::string clipName = bytes.ReadText();
            if (!file.dicRootMotionDatas->emplace(clipName, ReadTrack(bytes)).second)
                throw engine::Error("the clip " + clipName + " stands twice");
        }
        return file;
    } catch (const engine::Error& error) {
        throw engine::Error("The root-motion file " + asset.Name() + " is damaged: " + error.what());
    }
}

std::shared_ptr<const RootMotionMng::Tracks> RootMotionMng::LoadRootMotion(const engine::Ref<engine::TextAsset>& asset,
                                                                           int& fps) {
    fps = 0;
    if (!asset) return nullptr;
    // A waiting file counts as existing, so it isn't parsed again. If Read throws, nothing has
    // been added.
    if (!ExistRootMotion(asset->Name())) m_dicRootMotions.emplace(asset->Name(), Read(*asset));
    return TakeReference(asset->Name(), fps);
}

std::shared_ptr<const RootMotionMng::Tracks> RootMotionMng::LoadRootMotion(const std::string& assetPath, int& fps) {
    if (auto cached = TakeReference(engine::AssetNameOf(assetPath), fps)) return cached;
    return LoadRootMotion(SundriesFunc::LoadAsset<engine::TextAsset>(assetPath), fps);
}

std::shared_ptr<const RootMotionMng::Tracks> RootMotionMng::TakeReference(std::string_view fileName, int& fps) {
    if (const auto waiting = std::ranges::find(m_listWaitDelete, fileName, &PreloadData::fileName);
        waiting != m_listWaitDelete.end()) {
        m_dicRootMotions.emplace(fileName, std::move(*waiting));
        m_listWaitDelete.erase(waiting);
    }
    const auto found = m_dicRootMotions.find(fileName);
    if (found == m_dicRootMotions.end()) return nullptr;

    PreloadData& file = found->second;
    if (!file.hierarchy) file.hierarchy = engine::GameObject::Make("", rootHierarchy());
    // The label's text also takes the reference: 1 after the first load, 2 after the second.
    file.hierarchy->SetName(file.fileName + " - RefCount : " + std::to_string(++file.refCount));
    fps = file.fps;
    return file.dicRootMotionDatas;
}

bool RootMotionMng::ExistRootMotion(std::string_view fileName) const {
    return m_dicRootMotions.contains(fileName) ||
           std::ranges::count(m_listWaitDelete, fileName, &PreloadData::fileName) > 0;
}

void RootMotionMng::FreeRootMotion(std::string_view fileName) {
    const auto found = m_dicRootMotions.find(fileName);
    // From 2 references to 1 the file stays; from 1 to 0 it moves to the waiting list.
    if (found == m_dicRootMotions.end() || --found->second.refCount >= 1) return;
    m_listWaitDelete.push_back(std::move(found->second));
    m_dicRootMotions.erase(found);
}

void RootMotionMng::FreeRootMotion(std::string_view fileName, const Tracks& tracks) {
    const auto found = m_dicRootMotions.find(fileName);
    // Two living sets of tracks can't share an address, so this tells a file reloaded under the
    // same name from the flushed one.
    if (found != m_dicRootMotions.end() && found->second.dicRootMotionDatas.get() == &tracks) FreeRootMotion(fileName);
}

void RootMotionMng::Flush() {
    for (auto& [name, file] : std::exchange(m_dicRootMotions, {}))
        m_listWaitDelete.push_back(std::move(file));
    FlushWaitDelete();
}

void RootMotionMng::FlushWaitDelete() {
    for (const PreloadData& file : std::exchange(m_listWaitDelete, {})) {
        // Clears the shared map itself, as letting go of the pointer would leave remaining holders
        // with the old tracks.
        file.dicRootMotionDatas->clear();
        engine::DestroyNow(file.hierarchy);
    }
}

} // namespace game
