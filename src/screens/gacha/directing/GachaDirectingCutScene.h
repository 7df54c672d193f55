/// The show of a draw: the player turns the machine's lever, lights build up for each medal, and its creature comes on.
///
/// Each step plays an action of the cutscene beside it and waits for the action that follows that one in the file.
#pragma once

#include "core/ComponentEx.h"
#include "records/server/ShopRecords.h"
#include "records/server/WealthRecords.h"

#include <array>
#include <map>

namespace game {

class GachaTurnUI;
class QZActor;
class QZCutscene;
class QZCutsceneActor;
struct BuyGoodsResponse;
struct MedalInfo;
struct RewardInfo;

enum class GachaDirectingStep : std::int32_t {
    None = 0,
    Init = 1,          ///< The intro.
    PreGesture = 2,    ///< On the way to the lever.
    SkipInit = 3,      ///< The intro is cut short.
    Gesture = 4,       ///< The player turns the lever.
    FinishGesture = 5, ///< The first medal's first effect.
    Next = 6,          ///< The next medal, or the result.
    Start = 7,         ///< A medal's effects, one after the other.
    End = 8,           ///< Its creature comes on.
    Result = 9,        ///< The result; after a skip, first each rare medal that is left.
    Exit = 10,
    CloseUI = 11,
};

/// How grand a medal's entrance is.
enum class GachaBallType : std::int32_t { Blue = 0, Gold = 1, Purple = 2 };

class GachaDirectingCutScene : public ComponentEx {
    ENGINE_CLASS(GachaDirectingCutScene, ComponentEx)

public:
    using Medals = std::vector<std::shared_ptr<MedalInfo>>;

    /// There is at most one.
    static inline engine::Ref<GachaDirectingCutScene> currentScene;

    /// Makes the goods' show, hidden and with its cast ready. For goods without one nobody is called.
    static engine::Routine
    CreateGachaDirectingAsync(std::int32_t goodsID,
                              std::function<void(const engine::Ref<GachaDirectingCutScene>&)> justBeforeByPostAction);
    /// Begins the show of a reply that has medals and no error.
    engine::Routine InitializeAsync(std::int32_t goodsID, BuyGoodsResponse response);

    GachaDirectingStep step() const { return m_step; }
    /// Refused for the step that it is in, and while a new medal's popup is up.
    void SetStep(GachaDirectingStep next);
    bool waitNextStep() const { return m_waitNextStep; }

    /// In the order in which they are shown.
    const Medals& newFennikList() const { return m_newFennikList; }
    /// Whether the medal that is on stage still has its popup to come.
    bool IsNewCharacter() const;
    void OpenNewCharacter();

    static GachaBallType SetRank(std::int32_t rank);
    /// The best comes last; the others are shuffled, with no creature twice in a row where that is easily had.
    static void OrderMedals(Medals& medals);
    /// The action of an effect of that group, drawn by the odds of the rank; empty for none.
    std::string GetStepActionName(std::int32_t group, std::int32_t rank) const;

    std::shared_ptr<ShopGoodsInfo> goodsInfo; ///< What was drawn; with `sequenceGacha`, what is drawn next.
    bool sequenceGacha = false;               ///< Whether `goodsInfo` is bought when the show ends.

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    using Step = GachaDirectingStep;
    /// Percentages, by rank from E to S and by effect.
    using Odds = std::array<std::array<std::int32_t, 3>, 6>;

    /// For the medal at that place.
    engine::Routine CreateCreature(size_t index);
    void SetRandomPickProb();
    void Play(const std::string& actionName);
    /// Calls back at the end of the frame in which that action plays, or the cutscene has ended.
    void CheckAction(std::string actionName, std::function<void()> callback);
    void CheckAction(std::string actionName, Step next);
    engine::Routine WatchAction(std::string actionName, std::function<void()> callback);

    void BeginGesture();
    void PutLeverAway();
    void OnGesture(bool isClockwise, float degrees);
    void UpdateLever();

    void BeginMedal();
    bool PlayEffect();
    void PlayNextEffect();
    void Reveal();
    void GoOn();
    void ShowResult(Step before);

    engine::Ref<QZCutscene> cutscene;
    engine::Ref<QZCutsceneActor> randomActor; // the creature's slot
    engine::Ref<QZCutsceneActor> gachaActor;  // the machine's

    Step m_step = Step::None;
    bool m_waitNextStep = false;
    Medals m_newFennikList;
    std::vector<engine::Ref<QZActor>> rewardFennik; // one for each medal
    std::vector<engine::RoutineHandle> m_creations; // side by side, or ten would take two seconds
    std::vector<std::shared_ptr<RewardInfo>> rewards;
    std::shared_ptr<RewardInfo> currentReward;
    std::vector<std::int32_t> needShowNewCharIdList;

    size_t directingIndex = 0; // it moves on as soon as a medal is revealed
    std::int32_t randStep = 0;
    float rotateAngle = 0.0f;
    std::int32_t checkedSkipRank = 5; // a skip still shows medals from this rank on
    std::map<std::int32_t, Odds> probDic;
    engine::RoutineHandle checkActionRoutine;
    engine::Ref<GachaTurnUI> turnUI;
};

} // namespace game
