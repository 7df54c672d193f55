/// An object's hold on an action file: loads it through the cache, finds its actions and signals, and gives it back.
#pragma once

#include "battle/actions/ActionElement.h"
#include "battle/actions/signals/SignalEnums.h"
#include "engine/content/TextAsset.h"
#include "engine/objects/BoundEvent.h"

namespace engine {
class ClipPlayer;
} // namespace engine

namespace game {

class ActionDataAsset;
struct ActionContainer;

class ActionBase : public ComponentEx {
    ENGINE_CLASS(ActionBase, ComponentEx)

public:
    using ActionElement = game::ActionElement;
    /// Get an action with its place, and a signal with its place in the sorted list.
    using InitHooks = engine::BoundEvent<ActionElement&, int, ActionSignal&, int>;
    /// Get what `InitHooks` get, and the holder that asks; null when the file is released.
    using CheckHooks = engine::BoundEvent<ActionElement&, int, ActionSignal&, int, ActionBase*>;
    using FuncInit = InitHooks::Listener;
    using Func = CheckHooks::Listener;
    using LoadCallback = std::function<void(bool isLoaded)>;

    /// Whether a holder loads the file of its template when it is created.
    static inline bool loadOnAwake = true;

    // Loading. With a file loaded already, that one stays and the answer is true. A damaged file is logged, and the
    // answer is false. `forced` names the only actions to read, whatever their groups.

    /// Reads the file that the template names when it gets no asset.
    bool LoadAction(engine::Ref<engine::TextAsset> textAsset, const ActionNames& forced = {});
    bool LoadAction(const engine::Ref<ActionDataAsset>& dataAsset, const ActionNames& forced = {});
    /// Reads the form of the file that the build settings ask for.
    bool LoadAction(const std::string& assetPath, DontDestroyManager::PoolType poolType, ResMng::Keep keep,
                    const ActionNames& forced = {});
    bool LoadAction(const std::string& assetPath);

    engine::Routine LoadActionAsync(UsingType usingType, std::string assetPath, DontDestroyManager::PoolType poolType,
                                    ResMng::Keep keep, ActionNames forced, LoadCallback callback);
    engine::Routine LoadActionAsync(UsingType usingType, engine::Ref<engine::TextAsset> textAsset, ActionNames forced,
                                    LoadCallback callback);
    engine::Routine LoadActionAsync(UsingType usingType, engine::Ref<ActionDataAsset> dataAsset, ActionNames forced,
                                    LoadCallback callback);

    /// Takes the file only if the cache has all that this holder needs of it.
    bool BypassLoad(const std::string& assetPath, const ActionNames& forced = {});
    /// Borrows one action of another file. All holders of this file have it from then on.
    bool AddLoadAction(const std::string& assetPath, const std::string& actionName);
    void FreeAction();
    bool isLoaded() const { return m_listActionElement != nullptr; }

    /// Fills the lengths and ranges that the file leaves open from this object's clips, for all holders of the file.
    void CalcElementAniLength();
    void RefreshCheckInitSignals();

    // Groups of actions. Set before the load, they say what is read; none means all.

    enum class Groups { Add, Replace };
    void AddUsingElement(Groups how, const ActionNames& groups);
    void RemoveUsingElement();
    /// Hands this holder's groups over to the file, and prepares or releases the signals whose groups came or went.
    virtual void RefreshUsingElement();
    virtual void RefreshUsingElement(std::string_view elementName, bool isUsing);
    const ActionNames& GetUsingElementList() const { return m_listUsingElement; }
    /// Signals of such a kind aren't read from XML.
    virtual bool IsIgnoreSignal(std::string_view signalName) const { return false; }

    // Look-ups. What isn't there gives none, -1, 0 or an empty text.

    int GetElementCount() const { return isLoaded() ? static_cast<int>(m_listActionElement->size()) : 0; }
    std::shared_ptr<ActionElement> GetElement(int index) const;
    std::shared_ptr<ActionElement> GetElement(std::string_view name) const { return GetElement(GetElementIndex(name)); }
    int GetElementIndex(std::string_view name) const;
    std::string GetElementName(int index) const;
    virtual bool IsExistAction(std::string_view name) const { return GetElementIndex(name) != -1; }
    void SetSearchMap(std::shared_ptr<ActionSearchMap> searchMap) { m_dicSearch = std::move(searchMap); }
    int GetSignalCount(int elementIndex, std::string_view signalName) const;
    ActionSignal* GetSignal(int elementIndex, std::string_view signalName, int index) const;
    ActionSignal* GetSignal(int elementIndex, int signalArrayIndex) const;
    const ActionElement::Signals* GetSignals(int elementIndex, std::string_view signalName) const;

    engine::Ref<engine::ClipPlayer> animationBase();
    const std::shared_ptr<ActionElements>& listActionElement() const { return m_listActionElement; }

    /// Calls the hooks for each signal of the action.
    static void CheckSignals(const CheckHooks& hooks, ActionElement& element, int elementIndex, ActionBase* holder);

    engine::AssetRef<engine::TextAsset> actionXml; ///< the file of the template
    std::string actionFileName;                    ///< what the cache knows the loaded file by
    std::string actionFilePath;                    ///< for the owner to note

    InitHooks CheckInitSignalFunc; ///< after each load, for every signal
    CheckHooks CheckPreSignalFunc; ///< when an action comes into use
    /// When it goes out of use. The file keeps those of the holder that read it first, to call them at its release:
    /// that may be after the holder's end, when only hooks without an owner still run.
    CheckHooks CheckPostSignalFunc;

protected:
    void OnCreate() override;
    void OnDestroy() override;

    virtual void OnLoadAction();
    virtual engine::Routine OnLoadActionAsync(UsingType usingType);
    virtual void OnFreeAction() {}

private:
    template <class Asset>
    bool Load(const engine::Ref<Asset>& asset, const ActionNames& forced);
    template <class Asset>
    engine::Routine LoadAsync(UsingType usingType, engine::Ref<Asset> asset, ActionNames forced, LoadCallback callback);
    /// The cached file that this holder's list belongs to; none once that has been released.
    std::shared_ptr<ActionContainer> HeldContainer() const;
    void SetUsing(int elementIndex, bool isUsing);

    engine::Ref<engine::ClipPlayer> m_animationBaseCache;
    std::shared_ptr<ActionElements> m_listActionElement;
    std::shared_ptr<ActionSearchMap> m_dicSearch;
    ActionNames m_listUsingElement;
};

} // namespace game
