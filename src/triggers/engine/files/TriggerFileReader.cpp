/*
 * Loads a trigger file in either form into a TriggerSystem. The system's own functions find out
 * which form a path leads to, free what was loaded before and hand the asset to a reader. The
 * reader adds custom values, then event areas, then triggers with their components, and EndFile
 * completes the system and marks it loaded. Asynchronous loads first collect the preload entries
 * and load them over several frames, and go on only if no other load has overtaken them. Errors
 * raised while reading are logged and end that load.
 */
#include "triggers/engine/files/TriggerFileReader.h"

#include "assets/loader/LoadDataAssetOrTextAssetOperation.h"
#include "core/config/Config.h"
#include "core/util/ListedName.h"
#include "engine/base/Log.h"
#include "triggers/engine/core/TriggerAssets.h"
#include "triggers/engine/core/TriggerTexts.h"

namespace game {

namespace {

using TriggerFileLoad = LoadDataAssetOrTextAssetOperation<TriggerDataAsset>;

std::shared_ptr<TriggerFileLoad> MakeFileLoad(std::string assetPath, TriggerSystem::PoolType poolType,
                                              ResMng::Keep keep) {
    return std::make_shared<TriggerFileLoad>(std::move(assetPath), Config::Instance().loadTriggerType(),
                                             AssetLoadOptions{.poolType = poolType, .keep = keep});
}

// A row without a script gives an empty path.
void WarnOfMissingFile(const std::string& assetPath) {
    if (!assetPath.empty()) engine::Log::Warning("There is no trigger file " + assetPath);
}

std::vector<TriggerFileReader::Preload> PreloadsOf(const TriggerXml& xml) {
    std::vector<TriggerFileReader::Preload> preloads;
    for (const TriggerXml::Element& element : xml.Root().Descendants("PreloadData")) {
        const std::string_view type = element.Required("Type");
        // The path is copied, as the list goes on being used after this document's element is
        // gone.
        preloads.push_back({std::string(element.Required("Name")), TriggerVariable::GetVariableType(type),
                            TriggerSystemVariable::GetSystemType(type)});
    }
    return preloads;
}

// Gives the same list from the pooled form; entries that lack a path or an object type are passed
// over, since looking up None would raise an Error.
std::vector<TriggerFileReader::Preload> PreloadsOf(const TriggerDataAsset& asset) {
    std::vector<TriggerFileReader::Preload> preloads;
    for (const TriggerDataAsset::PreloadData& entry : asset.preloadData) {
        if (entry.indexOfAssetPath == TriggerDataAsset::None || entry.indexOfObject == TriggerDataAsset::None) continue;
        preloads.push_back({asset.At(asset.strings, entry.indexOfAssetPath), entry.variableType,
                            asset.At(asset.systemValues, entry.indexOfObject).indexOfSystemType.systemType});
    }
    return preloads;
}

} // namespace

// The system's doors

bool TriggerSystem::Load(const std::string& assetPath, PoolType poolType, ResMng::Keep keep) {
    const std::shared_ptr<TriggerFileLoad> load = MakeFileLoad(assetPath, poolType, keep);
    // A missing file returns before anything is freed, so the triggers loaded earlier stay in
    // place.
    if (!load->Load()) {
        WarnOfMissingFile(assetPath);
        return false;
    }
    return load->textAsset() ? Load(load->textAsset()) : Load(load->dataAsset());
}

bool TriggerSystem::Load(const engine::Ref<engine::TextAsset>& textAsset) {
    // Freeing comes first even for a null asset: the system is then empty and the result is false.
    Free();
    return textAsset && TriggerFileReader(*this).Load(*textAsset);
}

bool TriggerSystem::Load(const engine::Ref<TriggerDataAsset>& triggerDataAsset) {
    Free();
    return triggerDataAsset && TriggerFileReader(*this).LoadPostPreloadData(*triggerDataAsset);
}

engine::Routine TriggerSystem::LoadAsync(std::string assetPath, PoolType poolType, ResMng::Keep keep) {
    // Keeps the system alive while this routine is suspended. For a system that no shared_ptr
    // owns, lock gives null instead of throwing, and its owner must then keep it until the routine
    // ends.
    const std::shared_ptr<TriggerSystem> self = weak_from_this().lock();
    const std::shared_ptr<TriggerFileLoad> load = MakeFileLoad(assetPath, poolType, keep);
    TriggerFileLoad::Start(load);
    co_await load;
    if (load->textAsset())
        co_await LoadAsync(engine::AssetRef<engine::TextAsset>(load->textAsset()));
    else if (load->dataAsset())
        co_await LoadAsync(engine::AssetRef<TriggerDataAsset>(load->dataAsset()));
    else
        WarnOfMissingFile(assetPath);
}

engine::Routine TriggerSystem::LoadAsync(engine::AssetRef<engine::TextAsset> textAsset) {
    const std::shared_ptr<TriggerSystem> self = weak_from_this().lock();
    Free();
    // The reader is a temporary, but it lives in this routine's frame until the awaited load ends,
    // so its members last over the frames between.
    if (textAsset) co_await TriggerFileReader(*this).LoadAsync(textAsset);
}

engine::Routine TriggerSystem::LoadAsync(engine::AssetRef<TriggerDataAsset> triggerDataAsset) {
    const std::shared_ptr<TriggerSystem> self = weak_from_this().lock();
    Free();
    if (triggerDataAsset) co_await TriggerFileReader(*this).LoadAsync(triggerDataAsset);
}

// The four ways to load

template <class Step>
bool TriggerFileReader::Try(Step&& step) {
    // Runs a step of the reading and turns an exception into a log entry and false. m_trigger is
    // set only between BeginTrigger and EndTrigger, so the message names the trigger being read,
    // or else the file. Triggers finished before the error stay in the system, but EndFile wasn't
    // completed, so m_isLoaded isn't set by this load.
    try {
        step();
        return true;
    } catch (const std::exception& error) {
        engine::Log::Error((m_trigger ? m_trigger->Describe() : m_system.fileName) + ": " + error.what());
        m_system.dicPreloadData.clear();
        return false;
    }
}

bool TriggerFileReader::Load(const engine::TextAsset& textAsset) {
    // Set outside Try, because the message for a failed step may need the name.
    m_system.fileName = textAsset.Name();
    return Try([&] {
        const TriggerXml xml(textAsset.Bytes());
        // The group comes before the reserved values, which are chosen by it.
        m_system.groupName = xml.Root().Required("Group");
        AddReservedValues();
        ReadXml(xml, LoadImmidiate::Yes);
    });
}

bool TriggerFileReader::LoadPostPreloadData(const TriggerDataAsset& asset) {
    m_system.fileName = asset.Name();
    return Try([&] { ReadAsset(asset); });
}

engine::Routine TriggerFileReader::LoadAsync(engine::AssetRef<engine::TextAsset> textAsset) {
    m_system.fileName = textAsset->Name();
    // Declared outside the step so that the parsed document survives the preloading; ReadXml goes
    // through it again afterwards.
    std::optional<TriggerXml> xml;
    std::vector<Preload> preloads;
    if (!Try([&] { preloads = PreloadsOf(xml.emplace(textAsset->Bytes())); })) co_return;
    co_await LoadPreloadData(std::move(preloads));
    // Other code ran during the wait. If another load has taken over the system, adding these
    // triggers would mix two files.
    if (!IsOvertaken()) Try([&] { ReadXml(*xml, LoadImmidiate::No); });
}

engine::Routine TriggerFileReader::LoadAsync(engine::AssetRef<TriggerDataAsset> asset) {
    m_system.fileName = asset->Name();
    std::vector<Preload> preloads;
    if (!Try([&] { preloads = PreloadsOf(*asset); })) co_return;
    co_await LoadPreloadData(std::move(preloads));
    // The asset is tested anew, since frames have passed since it was last used.
    if (asset && !IsOvertaken()) LoadPostPreloadData(*asset);
}

engine::Routine TriggerFileReader::LoadPreloadData(std::vector<Preload> preloads) {
    // A copy, because m_system.fileName may be that of another load once the waiting is over.
    // While the same name is listed as preloading, this load waits frame by frame, and then checks
    // whether it is still wanted.
    const std::string fileName = m_system.fileName;
    while (std::ranges::count(m_system.listPreloadingFileName, fileName) > 0)
        co_await engine::NextFrame();
    if (IsOvertaken()) co_return;
    const ListedName preloading(m_system.listPreloadingFileName, fileName);
    m_system.dicPreloadData.clear();

    std::vector<engine::RoutineHandle> loads;
    for (const Preload& preload : preloads) {
        // The empty entry marks the path as taken, so paths A, B, A start two loads and not three.
        if (!m_system.dicPreloadData.try_emplace(preload.path).second) continue;
        // These loads go on when the one that waits for them is stopped, so each keeps the system.
        const auto store = [system = &m_system, kept = m_system.weak_from_this().lock(),
                            path = preload.path](const engine::Ref<engine::Object>& asset) {
            // A load that finds nothing leaves the entry empty. The plain pointer is used because
            // kept is null for a system that isn't owned by a shared_ptr.
            if (asset) system->dicPreloadData[path] = asset;
        };
        loads.push_back(engine::AsyncStepExecutor::Start(
            TriggerAssets::LoadPreloadData(preload.variableType, preload.systemType, preload.path, store)));
    }
    // The loads run side by side, so the wait lasts as long as the slowest. With no loads at all,
    // no frame is spent here.
    while (std::ranges::any_of(loads, &engine::RoutineHandle::IsRunning))
        co_await engine::NextFrame();
}

// The two forms

void TriggerFileReader::ReadXml(const TriggerXml& xml, LoadImmidiate loadImmidiate) {
    const TriggerXml::Element root = xml.Root();
    // Sharing keys count only in an immediate load; otherwise the key is empty and each value
    // becomes a variable of its own. Values and areas precede the triggers, so that they are there
    // when components are made.
    for (const TriggerXml::Element& element : root.Descendants("CustomValue"))
        AddCustomValue(element.AsCustomValue(), loadImmidiate == LoadImmidiate::Yes ? element.SharingKey() : "");
    for (const TriggerXml::Element& element : root.Descendants("EventArea"))
        m_system.AddEventArea(std::make_shared<TriggerEventArea>(element.AsEventArea()));
    for (const TriggerXml::Element& element : root.Descendants("Trigger"))
        ReadTrigger(element, loadImmidiate);
    EndFile();
}

void TriggerFileReader::ReadTrigger(const TriggerXml::Element& element, LoadImmidiate loadImmidiate) {
    TriggerObject& trigger = BeginTrigger(element.Optional("Name", "Unknown"));
    trigger.repeat = TriggerTexts::ToBool(element.Required("Repeat"));
    trigger.enable = TriggerTexts::ToBool(element.Optional("Enable", "True"));
    // Adds events, then conditions, then actions, whatever their order in the file. The kind also
    // serves as the index into ComponentTags, so both must keep the same order.
    for (const auto type : {TriggerEvent::Kind, TriggerCondition::Kind, TriggerAction::Kind})
        for (const TriggerXml::Element& part :
             element.Descendants(TriggerXml::ComponentTags[static_cast<std::size_t>(type)])) {
            part.GetParameters(m_parameters);
            // A component that can't be made gives null and is left out, while the rest of the
            // trigger is still read.
            if (auto component = TriggerComponentReader::LoadComponent(trigger, type, part.Required("Type"),
                                                                       m_parameters, loadImmidiate))
                trigger.AddComponent(std::move(component));
        }
    EndTrigger();
}

void TriggerFileReader::ReadAsset(const TriggerDataAsset& asset) {
    m_system.groupName = asset.groupName;
    for (const TriggerDataAsset::CustomValue& value : asset.customValues)
        AddCustomValue({value.key, value.indexOfUserType.userType, asset.StoredValueOf(value.indexOfUserType)},
                       value.indexOfCV2V == TriggerDataAsset::None ? ""
                                                                   : asset.At(asset.keysOfCV2V, value.indexOfCV2V));
    for (const TriggerDataAsset::EventArea& area : asset.eventAreas)
        m_system.AddEventArea(std::make_shared<TriggerEventArea>(asset.AreaOf(area)));

    for (const TriggerDataAsset::Trigger& record : asset.triggers) {
        TriggerObject& trigger = BeginTrigger(record.key);
        trigger.repeat = record.repeat;
        trigger.enable = record.enable;
        // Adds the components of one kind and leaves out the null ones; the calls below keep the
        // same order of kinds as ReadTrigger.
        const auto add = [&](TriggerComponent::ComponentType type,
                             std::span<const TriggerDataAsset::TriggerSub> parts) {
            for (const TriggerDataAsset::TriggerSub& part : parts)
                if (auto component = TriggerComponentReader::LoadComponent(trigger, type, asset, part))
                    trigger.AddComponent(std::move(component));
        };
        add(TriggerEvent::Kind, record.events);
        add(TriggerCondition::Kind, record.conditions);
        add(TriggerAction::Kind, record.actions);
        EndTrigger();
    }
    EndFile();
}

// What both forms add to the system

void TriggerFileReader::AddReservedValues() {
    for (const TriggerSystemReserveVariable::Entry& entry : TriggerSystemReserveVariable::listReserveVariable()) {
        if (!entry.IsFor(m_system.groupName)) continue;
        m_system.ListCustomValue(entry.variable);
        // The entry's own pointer goes in, not a copy of the variable.
        m_system.dicCustomValue.emplace(entry.variable->keyName, entry.variable);
    }
}

void TriggerFileReader::AddCustomValue(TriggerCustomVariable variable, const std::string& sharingKey) {
    // If the key is known, the new name is tied to the variable already there, and its own type
    // and default are ignored. With A and then B under one key, both names lead to A's variable,
    // so a change through one shows in the other. It isn't listed a second time.
    if (const auto shared = m_sharedValues.find(sharingKey); shared != m_sharedValues.end()) {
        // A name that is already taken raises an Error here, which ends the load through Try.
        if (!m_system.dicCustomValue.emplace(variable.keyName, shared->second).second)
            throw engine::Error("the custom value " + variable.keyName + " is declared twice");
        return;
    }
    const auto added = std::make_shared<TriggerCustomVariable>(std::move(variable));
    // The empty key is never stored, so the search above can't match values that share nothing.
    if (!sharingKey.empty()) m_sharedValues.emplace(sharingKey, added);
    m_system.ListCustomValue(added);
    m_system.dicCustomValue.emplace(added->keyName, added);
}

TriggerObject& TriggerFileReader::BeginTrigger(std::string_view name) {
    m_trigger = std::make_shared<TriggerObject>(m_system);
    // The id is the place the trigger will have in the list: 0 for the first, 2 for the third.
    // This holds because each trigger is listed before the next one begins.
    m_trigger->id = static_cast<std::int32_t>(m_system.listTriggers.size());
    m_trigger->triggerName = name;
    return *m_trigger;
}

void TriggerFileReader::EndTrigger() {
    // Needs all the components, so it runs only after the last one was added.
    m_trigger->CalculateConditionGroup();
    // The move leaves m_trigger null, so later errors are no longer reported under this trigger.
    m_system.listTriggers.push_back(std::move(m_trigger));
}

// Runs once the last trigger is listed. The preloaded assets are let go after the components were
// made, and m_isLoaded comes last, so an exception in an earlier step leaves it unset.
void TriggerFileReader::EndFile() {
    m_system.CreateDefaultEvent();
    m_system.CalculateEventDictionary();
    m_system.dicPreloadData.clear();
    m_system.m_isLoaded = true;
}

} // namespace game
