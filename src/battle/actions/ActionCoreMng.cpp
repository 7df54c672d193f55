/*
 * Keeps one shared container per action file and moves it between two places: a map of files in
 * use and a list of files that wait. A load first asks the cache, and only when the container
 * lacks something does it open a reader and extend the container with the missing actions. Giving
 * back the last reference moves an ordinary file to the waiting list, and taking one moves it
 * back. A flush runs the closing hooks, empties the shared lists and returns the references held
 * on lending files. Loads over frames fill a separate map of assets first, then take the same
 * path.
 */
#include "battle/actions/ActionCoreMng.h"

#include "assets/pools/HeldCopy.h"
#include "battle/actions/files/ActionDataAsset.h"
#include "core/util/ListedName.h"
#include "engine/base/TextCase.h"

#include <filesystem>

namespace game {

using engine::Ref;
using engine::Routine;
using engine::TextAsset;

namespace {

/// An empty filter lets all pass.
bool PassesFilter(const ActionNames& names, const ActionNames& filter) {
    // One shared name is enough: {"a", "b"} passes {"b", "c"}. An entry without names passes only
    // the empty filter.
    return filter.empty() || std::ranges::find_first_of(names, filter) != names.end();
}

} // namespace

void ActionCoreMng::Finalization() {
    Singleton::Finalization();
    Flush();
}

// Loading

template <class Asset>
ActionCoreMng::Elements ActionCoreMng::Load(const Ref<Asset>& asset, ActionBase& holder, SearchMap searchMap,
                                            const ActionNames& forced) {
    if (!asset) return nullptr;
    // A hit has already taken its reference, so it must be returned as it is; going on to
    // LoadActionBasic would count the holder twice.
    if (Elements cached = GetActionIfEnough(asset->Name(), holder, searchMap, forced)) return cached;
    const std::unique_ptr<ActionReader> reader = ActionReader::Open(asset);
    return reader ? LoadActionBasic(*reader, SignalValues::Assets::Immediate, holder, searchMap, forced) : nullptr;
}

ActionCoreMng::Elements ActionCoreMng::LoadAction(const Ref<TextAsset>& textAsset, ActionBase& holder,
                                                  SearchMap searchMap, const ActionNames& forced) {
    return Load(textAsset, holder, searchMap, forced);
}

ActionCoreMng::Elements ActionCoreMng::LoadAction(const Ref<ActionDataAsset>& dataAsset, ActionBase& holder,
                                                  SearchMap searchMap, const ActionNames& forced) {
    return Load(dataAsset, holder, searchMap, forced);
}

ActionCoreMng::Elements ActionCoreMng::LoadAction(const std::string& assetPath, ActionBase& holder, SearchMap searchMap,
                                                  const ActionNames& forced) {
    if (assetPath.empty()) return nullptr;
    const std::string name(engine::AssetNameOf(assetPath));
    // Asking by name first spares loading any asset on a hit. Load asks again with the asset's own
    // name, which costs no second reference, as a miss takes none.
    if (Elements cached = GetActionIfEnough(name, holder, searchMap, forced)) return cached;

    const std::string folder = std::filesystem::path(assetPath).parent_path().string();
    if (const auto saved = SundriesFunc::LoadAsset<ActionDataAsset>(SundriesFunc::GetAssetPath(folder, name, ".asset")))
        return Load(saved, holder, searchMap, forced);
    return Load(SundriesFunc::LoadAsset<TextAsset>(assetPath), holder, searchMap, forced);
}

// The parameters are taken by value because the routine goes on in later frames, when the caller's
// variables may be gone. With an asset given, the holder must not be null at the start.
template <class Asset>
Routine ActionCoreMng::LoadAsync(Ref<Asset> asset, Ref<ActionBase> holder, ActionNames forced, LoadCallback callback) {
    Elements elements = asset ? GetActionIfEnough(asset->Name(), *holder, SearchMap::Refresh, forced) : nullptr;
    if (const std::unique_ptr<ActionReader> reader = asset && !elements ? ActionReader::Open(asset) : nullptr) {
        const Held<ActionBase> use = holder;
        // The list serves as a mark of what the holder plays now. If it has another list after the
        // wait, it was given another file, and this result must not replace that.
        const Elements heldBefore = holder->listActionElement();
        // Forced names take the place of the groups, so the groups are passed as empty; otherwise
        // an asset of a forced action outside the holder's groups would be filtered out.
        co_await LoadPreloadData(*reader, forced.empty() ? holder->GetUsingElementList() : ActionNames(), forced);
        // The cache is touched only now, so a load of the same file that ended meanwhile is simply extended.
        if (asset && use && use->listActionElement() == heldBefore)
            elements = LoadActionBasic(*reader, SignalValues::Assets::Preloaded, *holder, SearchMap::Refresh, forced);
    }
    // Reached with null as well, when there was no asset, no readable file or no holder left to
    // serve.
    callback(std::move(elements));
}

Routine ActionCoreMng::LoadActionAsync(Ref<TextAsset> textAsset, Ref<ActionBase> holder, ActionNames forced,
                                       LoadCallback callback) {
    return LoadAsync(textAsset, holder, std::move(forced), std::move(callback));
}

Routine ActionCoreMng::LoadActionAsync(Ref<ActionDataAsset> dataAsset, Ref<ActionBase> holder, ActionNames forced,
                                       LoadCallback callback) {
    return LoadAsync(dataAsset, holder, std::move(forced), std::move(callback));
}

// Reads everything before it touches the cache, so an error from the reader leaves the container,
// the map and the counts as they were. GetAction then takes the one reference of this load, for
// new and cached files alike.
ActionCoreMng::Elements ActionCoreMng::LoadActionBasic(ActionReader& reader, SignalValues::Assets assets,
                                                       ActionBase& holder, SearchMap searchMap,
                                                       const ActionNames& forced) {
    const ActionNames groups = holder.GetUsingElementList();
    const Container cached = FindContainer(reader.fileName(), Case::Ignored);
    const Container container = cached ? cached : std::make_shared<ActionContainer>();

    SignalValues values(assets);
    const ActionElements elements = reader.ReadElements(
        values, {.wantsElement = [&](auto group, auto name) { return container->Lacks(group, name, groups, forced); },
                 .wantsSignal = [&](auto signalName) { return !holder.IsIgnoreSignal(signalName); }});

    // A new container enters the map with no references, and GetAction below raises that to one. A
    // waiting container counts as cached here; GetAction puts it back into the map.
    if (!cached) {
        container->fileName = reader.fileName();
        container->CheckPostSignalFunc = holder.CheckPostSignalFunc;
        container->rootHierarchy = engine::GameObject::Make(container->fileName, rootHierarchy());
        m_dicContainer.emplace(container->fileName, container);
    }
    // Both values describe the state before Add and must be taken first: PrepareSignals uses them
    // to tell old actions and groups from new ones.
    const ActionNames listExistElement = container->listUsingElement;
    const size_t firstNew = container->listActionElement->size();
    container->Add(elements, groups, forced);
    const Elements list = GetAction(reader.fileName(), holder, searchMap);
    PrepareSignals(*container, holder, listExistElement, firstNew);
    return list;
}

void ActionCoreMng::PrepareSignals(ActionContainer& container, ActionBase& holder, const ActionNames& listExistElement,
                                   size_t firstNew) {
    // The hooks load the files of projectiles, and so may extend this one.
    for (size_t index = 0; index < container.listActionElement->size(); ++index) {
        const std::shared_ptr<ActionElement> element = (*container.listActionElement)[index];
        // Skips what is prepared, and old actions whose group was in use before. With "A" in use
        // before and firstNew 3, action 1 of "A" is skipped, while action 4 of "A" and action 1 of
        // a newly used "B" go on.
        if (element->isUsing || (index < firstNew && HasName(listExistElement, element->usingGroup))) continue;
        // Set before the hooks run: should one of them load this same file again, the nested pass
        // skips this action instead of preparing it twice.
        element->isUsing =
            container.listUsingElement.empty() || HasName(container.listUsingElement, element->usingGroup);
        if (element->isUsing)
            ActionBase::CheckSignals(holder.CheckPreSignalFunc, *element, static_cast<int>(index), &holder);
    }
}

// Assets in advance

Routine ActionCoreMng::LoadPreloadData(ActionReader& reader, ActionNames groups, ActionNames forced) {
    // Expects the reader to outlive the waits; LoadAsync owns it and awaits this routine. Loads of
    // the same file take turns here, the later one waiting until the name is no longer listed.
    std::vector<PreloadData> entries = reader.ReadPreloadData();
    while (HasName(m_listPreloadingFileName, reader.fileName()))
        co_await engine::NextFrame();
    const ListedName preloading(m_listPreloadingFileName, reader.fileName());

    std::erase_if(entries, [&](const PreloadData& entry) {
        return !PassesFilter(entry.usingGroups, groups) || !PassesFilter(entry.usingElements, forced);
    });
    // A scene that unloads its bundles destroys what was loaded in advance.
    std::erase_if(m_dicPreloadData, [](const auto& entry) {
        // Only asset references are tested; other kinds of data stay. Dropping a dead entry lets
        // try_emplace below claim its key and load it again.
        const auto* asset = std::get_if<engine::AssetRef<engine::Object>>(&entry.second);
        return asset && !*asset;
    });
    // Some may have been begun for other files, and a flush meanwhile takes away those that had come.
    for (bool isDue = true; isDue;) {
        // The empty entry made by try_emplace claims the key, so another file that lists the same
        // asset waits for it instead of starting a second load. Each round claims again what a
        // flush has removed. A failed load keeps its empty entry and is not repeated by this loop.
        for (const PreloadData& entry : entries)
            if (m_dicPreloadData.try_emplace(entry.key).second) engine::AsyncStepExecutor::Start(Preload(entry));
        isDue = std::ranges::any_of(
            entries, [this](const PreloadData& entry) { return HasName(m_preloadingAssets, entry.key); });
        if (isDue) co_await engine::NextFrame();
    }
}

Routine ActionCoreMng::Preload(PreloadData entry) {
    const ListedName loading(m_preloadingAssets, entry.key);
    ISignalStructure::TextRef loaded;
    co_await entry.Load(loaded);
    // Looked up only after the wait, since a flush may have removed the entry meanwhile; indexing
    // then makes it anew. A reference into the map held across the wait could dangle.
    m_dicPreloadData[entry.key] = std::move(loaded);
}

ISignalStructure::TextRef ActionCoreMng::GetPreloadData(std::string_view assetName) const {
    const auto found = m_dicPreloadData.find(assetName);
    return found == m_dicPreloadData.end() ? ISignalStructure::TextRef() : found->second;
}

// Look-ups

ActionCoreMng::Container ActionCoreMng::FindContainer(std::string_view fileName, Case waitingCase) const {
    // The case rule applies to the waiting files only; the map compares in its own way. A waiting
    // "Hero" is found for "hero" with Ignored, but not with Exact.
    if (const auto found = m_dicContainer.find(fileName); found != m_dicContainer.end()) return found->second;
    for (const Container& waiting : m_listWaitDelete)
        if (waitingCase == Case::Exact ? waiting->fileName == fileName
                                       : engine::EqualsIgnoreCase(waiting->fileName, fileName))
            return waiting;
    return nullptr;
}

ActionCoreMng::Elements ActionCoreMng::GetAction(const std::string& fileName, ActionBase& holder, SearchMap searchMap) {
    const Container container = FindContainer(fileName, Case::Ignored);
    if (!container) return nullptr;
    // The file returns to the map under the spelling asked for, while its fileName keeps the first
    // one, so the two can differ in case.
    if (std::erase(m_listWaitDelete, container) > 0) m_dicContainer.emplace(fileName, container);
    ++container->refCount;
    if (searchMap == SearchMap::Refresh) holder.SetSearchMap(container->dicSearch);
    return container->listActionElement;
}

ActionCoreMng::Elements ActionCoreMng::GetActionIfEnough(const std::string& fileName, ActionBase& holder,
                                                         SearchMap searchMap, const ActionNames& forced) {
    const Container container = FindContainer(fileName, Case::Ignored);
    if (!container || !container->IsEnoughFor(holder.GetUsingElementList(), forced)) return nullptr;
    return GetAction(fileName, holder, searchMap);
}

bool ActionCoreMng::ExistAction(std::string_view filePath) const {
    return FindContainer(engine::AssetNameOf(filePath), Case::Exact) != nullptr;
}

bool ActionCoreMng::IsNotEnoughUsingElement(std::string_view fileName, const ActionBase& holder,
                                            const ActionNames& forced) const {
    // A file that is not cached counts as not enough. The name is used as given, without the
    // removal of folder and extension that ExistAction does.
    const Container container = FindContainer(fileName, Case::Exact);
    return !container || !container->IsEnoughFor(holder.GetUsingElementList(), forced);
}

ActionCoreMng::Container ActionCoreMng::GetContainer(std::string_view filePath) const {
    const auto found = m_dicContainer.find(engine::AssetNameOf(filePath));
    return found == m_dicContainer.end() ? nullptr : found->second;
}

ActionCoreMng::Container ActionCoreMng::GetContainerOf(const Elements& elements) const {
    for (const auto& [name, container] : m_dicContainer)
        if (container->listActionElement == elements) return container;
    return nullptr;
}

void ActionCoreMng::GetUsingAnimations(std::string_view actionName, const ActionNames& listUsingElement,
                                       ActionNames& listAnimationName) const {
    const Container container = GetContainer(actionName);
    if (!container) return;
    for (const std::shared_ptr<ActionElement>& element : *container->listActionElement)
        if (element->linkAniName && (listUsingElement.empty() || HasName(listUsingElement, element->usingGroup)))
            AddNames(listAnimationName, {*element->linkAniName});
}

std::string ActionCoreMng::ToString() const {
    return "ActionCoreMng\r\nTotal Count : " + std::to_string(GetActionCount()) +
           "\r\nWait Delete Count : " + std::to_string(GetWaitDeleteCount());
}

// Releasing

bool ActionCoreMng::RemoveAction(std::string_view filePath) {
    return RemoveReference(GetContainer(filePath));
}

bool ActionCoreMng::RemoveReference(const Container& container) {
    // Searches by container, not by name, as the key can differ from fileName. Null or a file that
    // only waits is not found and changes nothing.
    const auto found =
        std::ranges::find_if(m_dicContainer, [&](const auto& entry) { return entry.second == container; });
    if (found == m_dicContainer.end()) return false;
    // Kept files stay in the map at zero, and flushes come by again, so the count must not fall
    // below that.
    if (container->refCount > 0) --container->refCount;
    if (DontDestroyManager::Instance().NeedDontDestroy(DontDestroyManager::PoolType::Action, found->first)) return true;
    if (container->refCount == 0) {
        m_listWaitDelete.push_back(container);
        m_dicContainer.erase(found);
    }
    return false;
}

int ActionCoreMng::RemoveActions() {
    int keptCount = 0;
    // Walks a copy, because RemoveReference erases from the map.
    for (const auto inUse = m_dicContainer; const auto& [name, container] : inUse)
        keptCount += RemoveReference(container);
    return keptCount;
}

void ActionCoreMng::ReleaseContainer(const Container& container) {
    std::erase(m_listWaitDelete, container);
    // Emptied in place, since holders share this very list. The hooks below then work on the local
    // copy.
    const ActionElements elements = std::exchange(*container->listActionElement, {});
    for (size_t index = 0; index < elements.size(); ++index) {
        // A borrowed action belongs to its lender, which runs the hooks and releases it in its own
        // turn.
        if (container->IsBorrowed(elements[index])) continue;
        ActionBase::CheckSignals(container->CheckPostSignalFunc, *elements[index], static_cast<int>(index), nullptr);
        elements[index]->Release();
    }
    container->dicSearch->clear();
    engine::DestroyNow(container->rootHierarchy);
    // May put lenders on the waiting list, so whoever flushes has to look at that list again.
    for (const Container& lender : std::exchange(container->lenders, {}))
        RemoveReference(lender);
}

void ActionCoreMng::FlushWaitDelete() {
    // The copy keeps the container alive, as ReleaseContainer erases the very slot it came from.
    while (!m_listWaitDelete.empty())
        ReleaseContainer(Container(m_listWaitDelete.front()));
}

void ActionCoreMng::FlushWaitDelete(ActionNames fileNames) {
    for (size_t index = 0; index < fileNames.size(); ++index) {
        const auto found = std::ranges::find(m_listWaitDelete, fileNames[index], &ActionContainer::fileName);
        if (found == m_listWaitDelete.end()) continue;
        const size_t othersCount = m_listWaitDelete.size() - 1;
        ReleaseContainer(Container(*found));
        // What was appended during the release is flushed too. With A and B waiting and A the last
        // user of C, releasing A leaves B and C; othersCount is 1, so C is added and B stays.
        for (size_t added = othersCount; added < m_listWaitDelete.size(); ++added)
            fileNames.push_back(m_listWaitDelete[added]->fileName);
    }
}

void ActionCoreMng::Flush() {
    FlushPreloadData();
    int keptCount = 0;
    // Each round takes one reference off every file. With A at 1, B at 3 and one kept file, A goes
    // in the first round and B in the third; then one kept equals one in use, and the loop ends.
    do {
        keptCount = RemoveActions();
        FlushWaitDelete();
    } while (keptCount < GetActionCount());
}

} // namespace game
