/// The season's run of trains, whose stages are cleared one after the other while the medals keep their wounds.
#pragma once

#include "net/http/Listening.h"
#include "net/packets/StagePackets.h"
#include "ui/framework/views/ViewController.h"
#include "ui/parts/Pieces.h"

namespace game {

class AnimationPlayer;
class MurrowTrainItems;
class ScrollingText;
struct MurrowTrainViewItem;
struct THMurrowTrainSetList;

class MurrowTrainUI : public Listening<ViewControllerInMain> {
    ENGINE_CLASS(MurrowTrainUI, Listening<ViewControllerInMain>)

public:
    using Reply = MurrowTrainEnterLobbyResponse;
    /// The event that the quests' scripts get at a season's first entry. Their story leads back to this screen.
    static constexpr std::int32_t CutScene_TriggerKey = 1000;

    /// Makes it and opens it.
    static engine::Routine Open();
    /// The record of a card. In the current train what follows the next stage is locked, in others all that isn't
    /// cleared.
    static std::shared_ptr<MurrowTrainViewItem> MakeViewItem(const Reply::PlayInfo& run,
                                                             const Reply::StagePlayInfo& train, std::int32_t rowKey);

    // For the template.

    /// Holds the first appearing back until the server has answered. A refusal closes the screen.
    void WaitRequestEnterLobby(bool first, Action action);
    void OnClickStart();
    void OnClickRanking();

protected:
    void OnViewCreate() override;
    void OnViewWillAppear(bool first) override;

private:
    void OnRecvMurrowTrainEnterLobby(const Reply& reply);
    void OnEntered();
    void PlayEnterSound() const;
    void StartCutscene();
    static void ShowPrevRecord(const Reply::Record& record);
    void CheckLastStageClear(const RecordList<Reply::StagePlayInfo>& stagePlayInfo);
    void RefreshStartBtn();
    void MakeTrainItems(const Reply::PlayInfo& playInfo);
    void OnChangeTrainItem(std::shared_ptr<MurrowTrainViewItem> viewItem);
    void SetBoardDesc(const THMurrowTrainSetList* row);

    /// Waits for an entry without the story. It outlives the screen, so it is kept with its player's number.
    static inline std::shared_ptr<Reply::Record> prevRecord;
    static inline std::int64_t s_prevRecordOwner = 0;

    engine::Ref<MurrowTrainItems> trainItems;
    Parts::TextRef textTrainName;
    engine::Ref<ScrollingText> descInfo;
    engine::Ref<AnimationPlayer> tweenAniPlayer;
    Parts::TextRef textStartBtn;
    Parts::SoundRef enterSeAudioClip;

    std::int32_t tryStageId = -1;
    std::int32_t tryOrderId = 0;
    bool isPlayingCutscene = false;
    bool isClearLastStage = false;
    const THMurrowTrainSetList* curTrainSetData = nullptr;
    std::string m_startTextID; // the button's word while there is a stage to start
};

} // namespace game
