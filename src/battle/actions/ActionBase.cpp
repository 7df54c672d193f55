/*
 * Connects a game object with an action file that it shares with other holders through
 * ActionCoreMng. A load, direct or as a routine, sets m_listActionElement, then fills open lengths
 * from the object's clips and calls the init hooks. Look-ups by name go through m_dicSearch to an
 * index into that list. The actions and the groups in use belong to the shared container, so a
 * change made through one holder shows in the others. FreeAction ends the hold and needs the list
 * still set to find the container.
 */
#include "battle/actions/ActionBase.h"

#include "assets/loader/LoadDataAssetOrTextAssetOperation.h"
#include "assets/pools/HeldCopy.h"
#include "battle/actions/ActionCoreMng.h"
#include "battle/actions/files/ActionDataAsset.h"
#include "core/config/Config.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Log.h"
#include "engine/base/Saturate.h"

namespace game {

using engine::Ref;
using engine::Routine;
using engine::TextAsset;

CLASS_TABLE(ActionBase, FIELD(actionXml))

namespace {

using FileLoad = LoadDataAssetOrTextAssetOperation<ActionDataAsset>;
using SearchMap = ActionCoreMng::SearchMap;

std::shared_ptr<FileLoad> MakeFileLoad(const std::string& assetPath, DontDestroyManager::PoolType poolType,
                                       ResMng::Keep keep) {
    return std::make_shared<FileLoad>(assetPath, Config::Instance().loadActionType(),
                                      AssetLoadOptions{.poolType = poolType, .keep = keep});
}

/// None for a damaged file, after a line in the log.
template <class Source>
std::shared_ptr<ActionElements> TryLoad(const Source& source, ActionBase& holder, SearchMap searchMap,
                                        const ActionNames& forced) {
    // Only ActionFileError becomes an empty result; any other exception goes on to the caller.
    try {
        return ActionCoreMng::Instance().LoadAction(source, holder, searchMap, forced);
    } catch (const ActionFileError& error) {
        engine::Log::Error(error.what());
        return nullptr;
    }
}

} // namespace

void ActionBase::OnCreate() {
    ComponentEx::OnCreate();
    if (loadOnAwake && actionXml) LoadAction(actionXml);
}

void ActionBase::OnDestroy() {
    ComponentEx::OnDestroy();
    FreeAction();
}

Ref<engine::ClipPlayer> ActionBase::animationBase() {
    // A failed search isn't remembered, so the next call looks again and can find a player that
    // was added later.
    if (!m_animationBaseCache)
        m_animationBaseCache = Owner().GetComponentInChildren<engine::ClipPlayer>(engine::Search::WithInactive);
    return m_animationBaseCache;
}

// Loading

template <class Asset>
bool ActionBase::Load(const Ref<Asset>& asset, const ActionNames& forced) {
    if (isLoaded()) return true;
    if (!asset) return false;
    actionFileName = asset->Name();
    m_listActionElement = TryLoad(asset, *this, SearchMap::Refresh, forced);
    if (!isLoaded()) return false;
    // The list has to be set by now, as OnLoadAction walks it.
    OnLoadAction();
    return true;
}

bool ActionBase::LoadAction(Ref<TextAsset> textAsset, const ActionNames& forced) {
    if (!textAsset) textAsset = actionXml;
    return Load(textAsset, forced);
}

bool ActionBase::LoadAction(const Ref<ActionDataAsset>& dataAsset, const ActionNames& forced) {
    return Load(dataAsset, forced);
}

bool ActionBase::LoadAction(const std::string& assetPath, DontDestroyManager::PoolType poolType, ResMng::Keep keep,
                            const ActionNames& forced) {
    const std::shared_ptr<FileLoad> load = MakeFileLoad(assetPath, poolType, keep);
    if (!load->Load()) return false;
    // Text is taken if the load has it; otherwise the data asset goes on, and an unloaded holder
    // gets false from Load if that is none.
    return load->textAsset() ? Load(load->textAsset(), forced) : Load(load->dataAsset(), forced);
}

bool ActionBase::LoadAction(const std::string& assetPath) {
    // Testing here spares a loaded holder the reading of the asset, which the longer overload does
    // before Load can test.
    return isLoaded() || LoadAction(assetPath, DontDestroyManager::PoolType::None, ResMng::Keep::No);
}

// The parameters come by value because the routine keeps them in its frame across its waits, when
// a caller's references could be dangling.
template <class Asset>
Routine ActionBase::LoadAsync(UsingType usingType, Ref<Asset> asset, ActionNames forced, LoadCallback callback) {
    // The holder may end during a wait, so self is tested again before members are used after it.
    const Held<ActionBase> self = this;
    if (self && !isLoaded() && asset) {
        actionFileName = asset->Name();
        const auto take = [this](std::shared_ptr<ActionElements> elements) {
            // An empty result leaves the list unset, so that the test below skips
            // OnLoadActionAsync.
            if (elements) m_listActionElement = std::move(elements);
        };
        try {
            co_await ActionCoreMng::Instance().LoadActionAsync(asset, self, std::move(forced), take);
        } catch (const ActionFileError& error) {
            engine::Log::Error(error.what());
        }
        if (self && isLoaded()) co_await OnLoadActionAsync(usingType);
    }
    // This is reached without a load too: a holder that had its file already reports true, and an
    // unloaded one without an asset reports false.
    if (callback) callback(self && isLoaded());
}

Routine ActionBase::LoadActionAsync(UsingType usingType, std::string assetPath, DontDestroyManager::PoolType poolType,
                                    ResMng::Keep keep, ActionNames forced, LoadCallback callback) {
    const Held<ActionBase> self = this;
    const std::shared_ptr<FileLoad> load = MakeFileLoad(assetPath, poolType, keep);
    FileLoad::Start(load);
    co_await load;
    // Just one branch answers the callback. LoadAsync does it once an asset is found; otherwise it
    // hears false here, also when the holder ended during the wait.
    if (self && load->textAsset())
        co_await LoadAsync(usingType, load->textAsset(), std::move(forced), std::move(callback));
    else if (self && load->dataAsset())
        co_await LoadAsync(usingType, load->dataAsset(), std::move(forced), std::move(callback));
    else if (callback)
        callback(false);
}

Routine ActionBase::LoadActionAsync(UsingType usingType, Ref<TextAsset> textAsset, ActionNames forced,
                                    LoadCallback callback) {
    // This overload is no coroutine itself, so actionXml is read at the call and not at a later
    // step of the routine.
    if (!textAsset) textAsset = actionXml;
    return LoadAsync(usingType, textAsset, std::move(forced), std::move(callback));
}

Routine ActionBase::LoadActionAsync(UsingType usingType, Ref<ActionDataAsset> dataAsset, ActionNames forced,
                                    LoadCallback callback) {
    return LoadAsync(usingType, dataAsset, std::move(forced), std::move(callback));
}

bool ActionBase::BypassLoad(const std::string& assetPath, const ActionNames& forced) {
    ActionCoreMng& cache = ActionCoreMng::Instance();
    const std::string name(engine::AssetNameOf(assetPath));
    // The cache is asked before isLoaded, so a loaded holder also gets false if the cache can't
    // serve the file named. It goes by the asset's name instead of the path, like the name that
    // Load notes.
    if (assetPath.empty() || cache.IsNotEnoughUsingElement(name, *this, forced)) return false;
    if (isLoaded()) return true;
    actionFileName = name;
    m_listActionElement = cache.GetAction(name, *this, SearchMap::Refresh);
    OnLoadAction();
    return true;
}

bool ActionBase::AddLoadAction(const std::string& assetPath, const std::string& actionName) {
    const std::shared_ptr<ActionContainer> container = HeldContainer();
    if (!container || !SundriesFunc::LoadAsset<TextAsset>(assetPath)) return false;
    // The returned list is dropped: the call is there to bring the lending file into the cache,
    // where GetContainer finds it. It passes Keep instead of Refresh because this holder's
    // look-ups must go on using the map of its own file.
    if (!TryLoad(assetPath, *this, SearchMap::Keep, {})) return false;

    ActionCoreMng& cache = ActionCoreMng::Instance();
    // Borrow answers true only when the lender is new to the container's list. On false the
    // container has that lender already or took nothing from it, so this load isn't needed.
    if (!container->Borrow(cache.GetContainer(assetPath), actionName)) cache.RemoveAction(assetPath);
    return true;
}

void ActionBase::FreeAction() {
    // OnDestroy calls this even after an earlier release; the test makes the second call do
    // nothing.
    if (!isLoaded()) return;
    // Subclasses get their turn while the actions can still be looked up.
    OnFreeAction();
    for (const std::shared_ptr<ActionElement>& element : *m_listActionElement)
        for (const std::shared_ptr<ActionSignal>& signal : element->listSignal)
            signal->ResetIgnore(this);
    // HeldContainer finds the file by m_listActionElement, so this must precede the reset of the
    // list. The search map goes with it, as its indices mean nothing without the list.
    if (const std::shared_ptr<ActionContainer> container = HeldContainer())
        ActionCoreMng::Instance().RemoveReference(container);
    m_listActionElement = nullptr;
    m_dicSearch = nullptr;
}

std::shared_ptr<ActionContainer> ActionBase::HeldContainer() const {
    return ActionCoreMng::Instance().GetContainerOf(m_listActionElement);
}

void ActionBase::OnLoadAction() {
    // Lengths come first, so that the init hooks see the filled frame ranges instead of -1.
    CalcElementAniLength();
    RefreshCheckInitSignals();
}

Routine ActionBase::OnLoadActionAsync(UsingType) {
    // The qualified call passes by any override of OnLoadAction; what a subclass adds to the
    // asynchronous load belongs in an override of this routine.
    ActionBase::OnLoadAction();
    co_return;
}

void ActionBase::CalcElementAniLength() {
    if (!isLoaded() || !animationBase()) return;
    for (const std::shared_ptr<ActionElement>& element : *m_listActionElement) {
        const auto clip = element->linkAniName ? animationBase()->FindState(*element->linkAniName) : nullptr;
        if (!clip) continue;
        // A clip of 2 seconds gives twice ActionFramesPerSecond. Only values of -1 are filled in,
        // so once one holder's clip has set a length, another holder's clip doesn't change it.
        const int32_t frames = engine::ToInt32(clip->Length() * ActionFramesPerSecond);
        if (element->length == -1) element->length = frames;
        for (const std::shared_ptr<ActionSignal>& signal : element->listSignal) {
            if (signal->startFrame == -1) signal->startFrame = 0;
            // An open end takes the frames of the clip even if the file gives the action a length
            // of its own. It is limited to int16_t: 40000 frames give 32767.
            if (signal->endFrame == -1) signal->endFrame = engine::Saturate<int16_t>(frames);
        }
    }
}

void ActionBase::RefreshCheckInitSignals() {
    for (int index = 0; index < GetElementCount(); ++index) {
        // The copied pointer keeps the action alive while its hooks run.
        const std::shared_ptr<ActionElement> element = GetElement(index);
        for (size_t place = 0; place < element->listSignal.size(); ++place)
            CheckInitSignalFunc.Call(*element, index, *element->listSignal[place], static_cast<int>(place));
    }
}

// Groups

void ActionBase::AddUsingElement(Groups how, const ActionNames& groups) {
    // The new list is built apart, so the caller may pass the holder's own list as
    // GetUsingElementList returns it. With a held and b passed, Add gives a and b, Replace only b.
    ActionNames all = how == Groups::Add ? m_listUsingElement : ActionNames();
    all.insert(all.end(), groups.begin(), groups.end());
    m_listUsingElement = std::move(all);
    const std::shared_ptr<ActionContainer> container = HeldContainer();
    // Before a load there is no container, and the names wait on the holder. Replace takes nothing
    // off the container's list; it just adds to it.
    if (container && AddNames(container->listUsingElement, m_listUsingElement)) RefreshUsingElement();
}

void ActionBase::RemoveUsingElement() {
    const std::shared_ptr<ActionContainer> container = HeldContainer();
    // Without a container the holder's names stay as they are, for a load still to come.
    if (!container) return;
    const ActionNames groups = std::exchange(m_listUsingElement, {});
    const auto isMine = [&](const std::string& group) { return HasName(groups, group); };
    if (std::erase_if(container->listUsingElement, isMine) > 0) RefreshUsingElement();
}

void ActionBase::RefreshUsingElement() {
    const std::shared_ptr<ActionContainer> container = HeldContainer();
    if (!container) return;
    // The exchange empties the holder's own list; from here on the container's list decides for
    // all holders.
    AddNames(container->listUsingElement, std::exchange(m_listUsingElement, {}));
    // An empty list sets no limit, so there is nothing to compare with and the flags stay as they
    // are.
    if (container->listUsingElement.empty()) return;
    for (int index = 0; index < GetElementCount(); ++index)
        SetUsing(index, HasName(container->listUsingElement, GetElement(index)->usingGroup));
}

void ActionBase::RefreshUsingElement(std::string_view elementName, bool isUsing) {
    const std::shared_ptr<ActionContainer> container = HeldContainer();
    // An unknown name gives -1, for which GetElement returns none and SetUsing does nothing.
    if (container && !container->listUsingElement.empty()) SetUsing(GetElementIndex(elementName), isUsing);
}

void ActionBase::SetUsing(int elementIndex, bool isUsing) {
    const std::shared_ptr<ActionElement> element = GetElement(elementIndex);
    // Another holder may have switched this shared action already; the test keeps the hooks from
    // running again without a change.
    if (!element || element->isUsing == isUsing) return;
    // The hooks run before the flag changes, so they still find the old isUsing.
    CheckSignals(isUsing ? CheckPreSignalFunc : CheckPostSignalFunc, *element, elementIndex, this);
    element->isUsing = isUsing;
}

void ActionBase::CheckSignals(const CheckHooks& hooks, ActionElement& element, int elementIndex, ActionBase* holder) {
    for (size_t place = 0; place < element.listSignal.size(); ++place)
        hooks.Call(element, elementIndex, *element.listSignal[place], static_cast<int>(place), holder);
}

// Look-ups

std::shared_ptr<ActionElement> ActionBase::GetElement(int index) const {
    // The count is 0 without a file, so the range test also guards the access to the list.
    return index >= 0 && index < GetElementCount() ? (*m_listActionElement)[index] : nullptr;
}

int ActionBase::GetElementIndex(std::string_view name) const {
    if (!isLoaded() || !m_dicSearch) return -1;
    const auto found = m_dicSearch->find(name);
    return found == m_dicSearch->end() ? -1 : found->second;
}

std::string ActionBase::GetElementName(int index) const {
    const std::shared_ptr<ActionElement> element = GetElement(index);
    return element ? element->name : "";
}

int ActionBase::GetSignalCount(int elementIndex, std::string_view signalName) const {
    const std::shared_ptr<ActionElement> element = GetElement(elementIndex);
    return element ? element->GetSignalCount(signalName) : 0;
}

// The pointer owns nothing. It is good only as long as the action lives, so don't keep it beyond
// FreeAction.
ActionSignal* ActionBase::GetSignal(int elementIndex, std::string_view signalName, int index) const {
    const std::shared_ptr<ActionElement> element = GetElement(elementIndex);
    return element ? element->GetSignal(signalName, index) : nullptr;
}

ActionSignal* ActionBase::GetSignal(int elementIndex, int signalArrayIndex) const {
    const std::shared_ptr<ActionElement> element = GetElement(elementIndex);
    return element ? element->GetSignalByArrayIndex(signalArrayIndex) : nullptr;
}

const ActionElement::Signals* ActionBase::GetSignals(int elementIndex, std::string_view signalName) const {
    const std::shared_ptr<ActionElement> element = GetElement(elementIndex);
    return element ? element->GetSignals(signalName) : nullptr;
}

} // namespace game
