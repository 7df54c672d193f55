/*
 * Spreads the loading of an asset over frames. StartAssetLoad makes a ShelfAssetLoad, whose
 * ReadAhead has the file read and prepared in the thread pool; Finish then requests the files it
 * refers to, and so on until no read is outstanding. MakeReferred makes the referred assets, as
 * many as a frame has time for, and last End loads the asset itself. All loads draw on the one
 * g_frameTime. Pending callbacks hold the shared pointers that keep a load and its ReadAhead
 * alive.
 */
#include "engine/content/ReadAhead.h"
#include "engine/objects/Clock.h"
#include "engine/platform/MainThreadQueue.h"
#include "engine/platform/ThreadPool.h"

#include <chrono>

namespace engine {

namespace {

/// What all loads together may take of one frame. One asset is made even if it takes longer.
class FrameTime {
public:
    bool IsSpent() {
        if (m_frame != Clock::Frame()) {
            m_frame = Clock::Frame();
            m_spent = {};
        }
        // Asked between assets, never within one: after one of 10 ms the next waits for another
        // frame, after two of 1 ms a third still follows.
        return ReadAhead::isRationed && m_spent > std::chrono::milliseconds(3);
    }
    void Spend(const std::function<void()>& work) {
        const auto start = std::chrono::steady_clock::now();
        work();
        m_spent += std::chrono::steady_clock::now() - start;
    }

private:
    int64_t m_frame = -1;
    std::chrono::steady_clock::duration m_spent{};
};

FrameTime g_frameTime;

/// Runs the work in the next frame, or in the first one after it that has time left.
void RunWhenThereIsTime(std::function<void()> work) {
    MainThreadQueue::Post([work = std::move(work)]() mutable {
        if (g_frameTime.IsSpent())
            RunWhenThereIsTime(std::move(work));
        else
            work();
    });
}

class ShelfAssetLoad : public AssetLoad, public std::enable_shared_from_this<ShelfAssetLoad> {
public:
    ShelfAssetLoad(std::shared_ptr<AssetShelf> shelf, std::string path, const ClassTable& assetClass)
        : m_shelf(std::move(shelf)), m_path(std::move(path)), m_class(assetClass) {}

    void Start() {
        // It goes on when its caller has dropped it: the asset may be wanted from the shelf.
        const auto end = [load = shared_from_this()] { load->End(); };
        const std::optional<AssetShelf::Place> place = m_shelf->FindUnloaded(m_path, m_class);
        // Nothing to read: the asset is there already, or there is no such file. End still waits
        // for a later frame, so the load is never done within Start.
        if (!place) return RunWhenThereIsTime(end);
        const auto readAhead = std::make_shared<ReadAhead>();
        m_readAhead = readAhead;
        readAhead->Start(*place, end);
    }

    bool IsDone() override { return m_done; }
    float Progress() override {
        if (m_done) return 1.0f;
        const std::shared_ptr<ReadAhead> readAhead = m_readAhead.lock();
        return readAhead ? readAhead->Progress() : 0.0f;
    }
    Ref<Object> GetAsset() const override { return m_asset; }

private:
    void End() {
        g_frameTime.Spend([this] { m_asset = m_shelf->Load(m_path, m_class); });
        m_done = true;
    }

    std::shared_ptr<AssetShelf> m_shelf;
    std::string m_path;
    const ClassTable& m_class;
    // Weak, since the ReadAhead holds this load through its callback, and two strong pointers
    // would keep both alive for good.
    std::weak_ptr<ReadAhead> m_readAhead;
    AssetRef<Object> m_asset; // keeps it from being swept before somebody takes it
    bool m_done = false;
};

} // namespace

void ReadAhead::Start(AssetShelf::Place root, std::function<void()> whenReady) {
    m_whenReady = std::move(whenReady);
    Request(root);
}

float ReadAhead::Progress() const {
    if (m_ready) return 1.0f;
    // Reading is the first half, making the second.
    const float read = static_cast<float>(m_reads.size()) / static_cast<float>(std::max<size_t>(m_requested.size(), 1));
    // m_referredCount is 0 until all files are read, so up to then this half adds nothing: 3 of 4
    // files read give 0.375. The value may fall when a file names further ones.
    const float made = static_cast<float>(m_made.size()) / static_cast<float>(std::max<size_t>(m_referredCount, 1));
    return (read + made) / 2.0f;
}

void ReadAhead::Request(const AssetShelf::Place& place) {
    if (!m_requested.insert(place).second) return;
    auto read = std::make_shared<std::shared_ptr<FileContent>>();
    const std::shared_ptr<const ContentFiles> files = place.shelf->Files();
    ThreadPool::Run([read, files, file = place.file,
                     prepare = PreparationOf(*files, place.file)] { *read = ReadAndPrepare(*files, file, prepare); },
                    [self = shared_from_this(), place, read](ThreadPool::Outcome) { self->Finish(place, *read); });
}

void ReadAhead::Finish(const AssetShelf::Place& place, const std::shared_ptr<FileContent>& read) {
    place.shelf->KeepReadAhead(place.file, read);
    // The shelf has only a weak pointer; this one keeps the content until the assets are made from
    // it.
    m_reads.push_back(read);
    const auto* preparation = AssetLoaders::PreparationFor(ExtensionOf(place.shelf->Files()->Paths()[place.file]));
    if (read->prepared && preparation->references) {
        for (AssetPath& path : preparation->references(read->prepared.get())) {
            const auto referred = place.shelf->FindUnloadedReferred(path.path, *path.assetClass);
            if (!referred) continue;
            // A file asked for before isn't read again, which also ends rings, but the reference
            // is listed anew: MakeReferred works from the end, where the latest finds are.
            Request(*referred);
            m_referred.push_back({place.shelf, std::move(path)});
        }
    }
    // Requests made just above count too, so this is passed only when nothing is left to read.
    if (m_reads.size() < m_requested.size()) return;
    m_referredCount = m_referred.size();
    RunWhenThereIsTime([self = shared_from_this()] { self->MakeReferred(); });
}

void ReadAhead::MakeReferred() {
    while (!m_referred.empty()) {
        const Referred next = std::move(m_referred.back());
        m_referred.pop_back();
        g_frameTime.Spend([&] { m_made.push_back(next.from->LoadReferred(next.path.path, *next.path.assetClass)); });
        if (g_frameTime.IsSpent()) return RunWhenThereIsTime([self = shared_from_this()] { self->MakeReferred(); });
    }
    m_ready = true;
    if (m_whenReady) m_whenReady();
}

std::shared_ptr<AssetLoad> StartAssetLoad(std::shared_ptr<AssetShelf> shelf, std::string path,
                                          const ClassTable& assetClass) {
    // Started apart from the constructor, because shared_from_this needs a shared pointer that
    // owns the load already.
    auto load = std::make_shared<ShelfAssetLoad>(std::move(shelf), std::move(path), assetClass);
    load->Start();
    return load;
}

} // namespace engine
