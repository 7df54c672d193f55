/// Fills an empty trigger system from either form of a file.
#pragma once

#include "triggers/engine/core/TriggerSystem.h"
#include "triggers/engine/files/TriggerComponentReader.h"
#include "triggers/engine/files/TriggerXml.h"

namespace game {

/// A fault is logged with its file and trigger. The system keeps what was read before it, but no trigger fires.
class TriggerFileReader {
public:
    struct Preload {
        std::string path;
        TriggerVariable::VariableType variableType;
        TriggerSystemVariable::SystemType systemType;
    };

    explicit TriggerFileReader(TriggerSystem& system) : m_system(system), m_freeCount(system.m_freeCount) {}

    bool Load(const engine::TextAsset& textAsset);
    bool LoadPostPreloadData(const TriggerDataAsset& asset);
    /// This way a file gets no group, and neither reserved nor shared variables.
    engine::Routine LoadAsync(engine::AssetRef<engine::TextAsset> textAsset);
    engine::Routine LoadAsync(engine::AssetRef<TriggerDataAsset> asset);

private:
    /// Whether the step let no Error out.
    template <class Step>
    bool Try(Step&& step);

    /// The system was freed since this load began: its owner has gone, or it holds another file by now.
    bool IsOvertaken() const { return m_system.m_freeCount != m_freeCount; }
    /// Loads all of them side by side.
    engine::Routine LoadPreloadData(std::vector<Preload> preloads);
    void ReadXml(const TriggerXml& xml, LoadImmidiate loadImmidiate);
    void ReadTrigger(const TriggerXml::Element& element, LoadImmidiate loadImmidiate);
    void ReadAsset(const TriggerDataAsset& asset);

    void AddReservedValues();
    /// One with the sharing key of an earlier one is only another name for that.
    void AddCustomValue(TriggerCustomVariable variable, const std::string& sharingKey);
    TriggerObject& BeginTrigger(std::string_view name);
    void EndTrigger();
    void EndFile();

    TriggerSystem& m_system;
    const std::uint32_t m_freeCount;
    TriggerSystem::ByName<std::shared_ptr<TriggerCustomVariable>> m_sharedValues;
    std::shared_ptr<TriggerObject> m_trigger; ///< the one that is being read
    TriggerParameters m_parameters;
};

} // namespace game
