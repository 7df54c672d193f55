/// Reads action files once and shares them between all objects that play them.
///
/// A file is known by its name without folder and extension. It is read as far as its holders need it, and counts
/// them: after the last one it waits to be used again, until a flush releases it.
#pragma once

#include "battle/actions/ActionContainer.h"
#include "battle/actions/files/ActionReader.h"
#include "core/Singleton.h"
#include "engine/base/OrderedMap.h"

namespace game {

class ActionCoreMng : public Singleton<ActionCoreMng> {
    friend Singleton;

public:
    using ActionContainer = game::ActionContainer;
    using Container = std::shared_ptr<ActionContainer>;
    using Elements = std::shared_ptr<ActionElements>;
    using LoadCallback = std::function<void(Elements elements)>;

    /// Whether the holder gets the file's index of names as its own.
    enum class SearchMap { Keep, Refresh };

    void Finalization() override;

    // Each load that gives a list takes one reference. What is no action file gives none; a damaged one raises an
    // ActionFileError and changes nothing. `forced` names the only actions to read, in place of the holder's groups.

    Elements LoadAction(const engine::Ref<engine::TextAsset>& textAsset, ActionBase& holder, SearchMap searchMap,
                        const ActionNames& forced);
    Elements LoadAction(const engine::Ref<ActionDataAsset>& dataAsset, ActionBase& holder, SearchMap searchMap,
                        const ActionNames& forced);
    /// A saved asset beside the path goes before the text asset.
    Elements LoadAction(const std::string& assetPath, ActionBase& holder, SearchMap searchMap,
                        const ActionNames& forced);

    /// Loads the assets that the file lists, side by side, before it reads the actions. A holder that has gone, also
    /// to its pool, or got another file meanwhile gets none.
    engine::Routine LoadActionAsync(engine::Ref<engine::TextAsset> textAsset, engine::Ref<ActionBase> holder,
                                    ActionNames forced, LoadCallback callback);
    engine::Routine LoadActionAsync(engine::Ref<ActionDataAsset> dataAsset, engine::Ref<ActionBase> holder,
                                    ActionNames forced, LoadCallback callback);

    /// Takes a reference to a cached file, as far as it has been read.
    Elements GetAction(const std::string& fileName, ActionBase& holder, SearchMap searchMap);
    /// Whether the file is in use or waiting.
    bool ExistAction(std::string_view filePath) const;
    bool IsNotEnoughUsingElement(std::string_view fileName, const ActionBase& holder, const ActionNames& forced) const;
    /// A file in use, by its name or by its list.
    Container GetContainer(std::string_view filePath) const;
    Container GetContainerOf(const Elements& elements) const;
    /// Appends the clips that the actions of these groups play.
    void GetUsingAnimations(std::string_view actionName, const ActionNames& listUsingElement,
                            ActionNames& listAnimationName) const;

    /// Gives one reference back. True for a file that DontDestroyManager keeps: it stays in use without any.
    bool RemoveAction(std::string_view filePath);
    bool RemoveReference(const Container& container);
    /// Takes one reference off every file; gives the number of kept files.
    int RemoveActions();

    /// Releases the files that wait.
    void FlushWaitDelete();
    /// Drops only these files, and those that nothing but these needed.
    void FlushWaitDelete(ActionNames fileNames);
    /// Releases all but the kept files, for the end of a scene. Holders that are left see empty lists.
    void Flush();

    /// An asset that a load over frames has loaded in advance, by the name that the file gives it.
    ISignalStructure::TextRef GetPreloadData(std::string_view assetName) const;
    void FlushPreloadData() { m_dicPreloadData.clear(); }

    int GetActionCount() const { return static_cast<int>(m_dicContainer.size()); }
    int GetWaitDeleteCount() const { return static_cast<int>(m_listWaitDelete.size()); }
    std::string ToString() const;

private:
    ActionCoreMng() = default;

    enum class Case { Exact, Ignored };
    Container FindContainer(std::string_view fileName, Case waitingCase) const;
    /// Takes a reference only if the file has all that the holder needs.
    Elements GetActionIfEnough(const std::string& fileName, ActionBase& holder, SearchMap searchMap,
                               const ActionNames& forced);

    template <class Asset>
    Elements Load(const engine::Ref<Asset>& asset, ActionBase& holder, SearchMap searchMap, const ActionNames& forced);
    template <class Asset>
    engine::Routine LoadAsync(engine::Ref<Asset> asset, engine::Ref<ActionBase> holder, ActionNames forced,
                              LoadCallback callback);
    Elements LoadActionBasic(ActionReader& reader, SignalValues::Assets assets, ActionBase& holder, SearchMap searchMap,
                             const ActionNames& forced);
    static void PrepareSignals(ActionContainer& container, ActionBase& holder, const ActionNames& listExistElement,
                               size_t firstNew);
    void ReleaseContainer(const Container& container);

    engine::Routine LoadPreloadData(ActionReader& reader, ActionNames groups, ActionNames forced);
    engine::Routine Preload(PreloadData entry);

    engine::OrderedMap<std::string, Container> m_dicContainer;
    std::vector<Container> m_listWaitDelete;
    std::map<std::string, ISignalStructure::TextRef, std::less<>> m_dicPreloadData; // empty while loading, or if failed
    ActionNames m_listPreloadingFileName;
    ActionNames m_preloadingAssets;
};

} // namespace game
