/// The card of a medal on the bench. Dragged onto one that fights, it tags its medal in. Medal.cpp has its looks,
/// MedalDrag.cpp what it does under a finger.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "core/util/DeltaImp.h"
#include "engine/canvas/widgets/Pointer.h"
#include "records/UniqueId.h"
#include "screens/battle/cards/CardHUD.h"

namespace engine {
class Camera;
struct Ray;
} // namespace engine

namespace game {

class BattleDeckTF;
class BattleSkillTooltipUI;
class LoadSpriteInSpriteAtlasImage;
class QZActor;

class Medal : public engine::Component,
              public engine::IPointerDown,
              public engine::IPointerUp,
              public engine::IBeginDrag,
              public engine::IDrag,
              public engine::IEndDrag {
    ENGINE_CLASS(Medal, engine::Component)

public:
    /// How high over the ground a dragged medal is held, and how far below that point it hangs.
    static inline float dragOffsetHeight = 3.0f;
    /// How near to the finger, on the ground, a medal must be to be tagged.
    static inline float maxTagDistance = 4.0f;
    /// Whether any card is being dragged.
    static inline bool medalDragging = false;

    /// Any part may be absent.
    struct FrameAndPortrait {
        ENGINE_RECORD(FrameAndPortrait)

        /// Stays as it is for an id that no medal has.
        void Set(const unique::id& medalID) const;

        engine::Ref<LoadSpriteInSpriteAtlasImage> m_Portrait;
        engine::Ref<engine::GameObject> m_Frame;
        engine::Ref<engine::GameObject> m_MaxLevelFrame;
        engine::Ref<engine::GameObject> m_ThemeHologram;
    };

    /// A member of the deck that has no place yet comes onto the bench by this.
    void SetInfo(std::int32_t deckIndex, CardHUD::ChangeEffect showChangeEffect);
    /// -1 for none.
    std::int32_t currentDeckIndex() const { return m_currentDeckIndex; }
    void UpdateStatus();
    /// False without a character.
    bool ChangePortrait();
    /// A card that is off is dimmed, takes no touches and stands still.
    void SetEnable(bool enable);
    void SetChargeAnimation(bool isPlay);
    void SetChargeAnimationInit(float waitTime) { m_waitTime = waitTime; }

    void OnPointerDown(const engine::PointerEvent& event) override { ShowSkillTooltip(); }
    void OnPointerUp(const engine::PointerEvent& event) override { HideSkillTooltip(); }
    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnEndDrag(const engine::PointerEvent& event) override;
    /// Lets go at that point of the screen. Without a point the drag is called off, and never tags.
    void EndDrag(std::optional<engine::Vector2> position);

    engine::Ref<engine::GameObject> gaugeRoot;

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnFocus(bool gained) override;

private:
    using ActorRef = engine::Ref<QZActor>;
    using ImageRef = engine::Ref<engine::Image>;

    enum class ChangeTargetFlag {
        BeginDelay,  // another target is wanted
        DoDelay,     // the finger must hold on for a while
        FinishDelay, // a change may go through at once
    };
    /// Around the point of the ground under the finger; the distances are squared.
    struct Neighbours {
        ActorRef nearest;
        float toNearest = std::numeric_limits<float>::max();
        float toLastTarget = std::numeric_limits<float>::max();
    };
    struct Pointed {
        ActorRef target;
        bool isFree = true; // the finger is on no medal that could be tagged
    };
    /// Whether the actors beside the target are marked too.
    enum class MarkOthers { No, Yes };

    static engine::Ref<BattleDeckTF> Deck();
    ActorRef DeckActor() const;
    void UpdateGauges();
    void UpdateBench();
    engine::Routine PlayCharge();
    void PlayReservedMedal(bool show);
    engine::Routine PlayReserved(bool show);

    void UpdateDrag();
    /// Moves card and medal to a point of the screen, and gives the target there.
    ActorRef UpdateExhibit(const engine::Vector2& eventDataPos);
    /// False without ground under the finger, or a medal to hold over it.
    bool HoldActorOver(const engine::Ray& ray);
    Neighbours FindNeighbours(const engine::Ray& ray, const ActorRef& pointed) const;
    static Pointed FindPointed(const engine::Ray& ray);
    ActorRef ChooseTarget(const Neighbours& neighbours, const Pointed& pointed);
    ActorRef DelayChange(const ActorRef& chosen);
    void UpdatePossibleReady(const ActorRef& resultActor);
    void MarkTarget(const ActorRef& target);
    static void RefreshReadyPossibleTag(const ActorRef& targetActor, bool possible, bool enoughCooltime,
                                        MarkOthers markOthers);
    void RefreshAllImpossibleTag();
    void RefreshReservedMedal(const ActorRef& targetActor);
    void ChangeReservePortrait(const QZActor& actor);
    bool TryTag(const ActorRef& target);
    void ReturnToBench();
    void OnRefreshEventSystem(bool enable);

    static engine::Vector2 GetCenteredPointerPos(const engine::Vector2& position);
    static engine::Vector2 GetPointerOffset(const engine::GameObject& area, const engine::Vector2& position);

    void ShowSkillTooltip();
    void HideSkillTooltip();
    void InvisibleSkillTooltipBack();

    FrameAndPortrait frameAndPortrait;
    ImageRef hpGauge;
    ImageRef hpGaugeEffect; // how far resting will heal
    ImageRef skillGauge;
    ImageRef skillGaugeEffect; // how far resting will charge
    engine::Ref<MUEffect> changeEffect;
    engine::Ref<MUEffect> healEffect;
    engine::Ref<MUEffect> skillEffect;
    engine::Ref<engine::GameObject> unitTypeRoot;
    engine::Ref<MUEffect> hpGaugeHealEffect;
    FrameAndPortrait reservedFrameAndPortrait;       // of the medal that would come back to the bench
    engine::Ref<engine::ClipPlayer> reservedAniRoot; // its clips: showing, after that, hiding
    engine::Ref<engine::ClipPlayer> chargeAnimation; // its clips: for one, two and three full segments

    engine::Ref<CardHUD> m_parentHUD;
    std::vector<std::string> m_reservePortraitAniName;
    std::vector<std::string> m_chargeAniName;
    std::int32_t m_tagCnt = 0; // the full segments that it saw last
    std::int32_t m_currentDeckIndex = -1;
    engine::RoutineHandle m_reservedCoroutine;
    engine::RoutineHandle m_chargeCoroutine;
    float m_waitTime = 0.0f;
    bool m_isGoingOff = false; // perhaps with the whole bar, so no motion may start

    engine::Vector2 m_beginPos;
    engine::Vector2 m_mouseOffset;
    Held<QZActor> m_lastTargetTagActor;
    bool m_lastTargetTagCanTag = false;
    bool m_doDragging = false;
    engine::Vector2 m_dragPosition;
    bool m_insideHUD = false;
    bool m_beginDragCanTag = false; // the warning of an empty gauge is up
    DeltaImp m_changeTargetDelta = DeltaImp::zero();
    bool m_prevInsideRestrictiveTagArea = false;
    engine::Ref<engine::Camera> m_mainCamera;
    ChangeTargetFlag m_changeTargetFlag = ChangeTargetFlag::FinishDelay;
    engine::RoutineHandle m_toolTipCoroutine;
    engine::Ref<BattleSkillTooltipUI> m_skillTooltipView;
};

} // namespace game
