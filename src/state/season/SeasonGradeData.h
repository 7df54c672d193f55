/// One grade of the season, as a cell of its tower shows it. It shares the holder's states of the rewards.
#pragma once

#include "records/ComponentItemData.h"
#include "records/NewState.h"
#include "state/season/SeasonPassTF.h"
#include "tables/rows/QuestRows.h"

namespace game {

class SeasonGradeData : public ComponentItemData, public INewState {
public:
    std::string_view prefix() const override { return "SeasonGrade"; }

    void SetData(std::shared_ptr<SeasonPassTF::GradeData> data, std::int32_t backgroundIndex) {
        passGradeTableItem = data ? data->passGradeItem : nullptr;
        gradeData = std::move(data);
        bgIndex = backgroundIndex;
    }

    // A record that was never set has grade 0, and locked tracks without rewards.

    std::int32_t grade() const { return passGradeTableItem ? passGradeTableItem->grade : 0; }
    const THRewardList* RewardOf(SeasonPassTF::Track track) const {
        return gradeData ? gradeData->RewardOf(track) : nullptr;
    }
    SeasonPassTF::ClearState StateOf(SeasonPassTF::Track track) const {
        return gradeData ? gradeData->state[track == SeasonPassTF::Track::Premium] : SeasonPassTF::ClearState::Lock;
    }

    NewState newState() const override { return m_newState; }
    void SetNewState(NewState state) override { m_newState = state; }
    bool isNew() const { return m_newState != NewState::Old; }
    void SetIsNew(bool isNew) { m_newState = isNew ? NewState::New : NewState::Old; }

    const THPassGrade* passGradeTableItem = nullptr;
    std::shared_ptr<SeasonPassTF::GradeData> gradeData;
    std::int32_t bgIndex = 0; ///< Which of the tower's four backgrounds.

private:
    NewState m_newState = NewState::Old;
};

} // namespace game
