/// What each ability does, worked out from the tables once.
#pragma once

#include "battle/abilities/AbilityData.h"
#include "core/Singleton.h"

#include <memory>
#include <unordered_map>

namespace game {

class AbilityTable : public Singleton<AbilityTable> {
public:
    /// Builds all definitions anew. It needn't be called: a missing one is built when it is asked for.
    void Initialization() override;
    void Finalization() override;

    /// By the key of THSkillAbility; null without either of the two rows.
    std::shared_ptr<const AbilityData> GetData(std::int32_t skillID);

private:
    friend Singleton;
    AbilityTable() = default;

    void SetData();

    std::unordered_map<std::int32_t, std::shared_ptr<const AbilityData>> m_dic;
};

} // namespace game
