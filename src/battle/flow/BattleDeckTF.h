/// The deck during a battle: six slots whose units stand on the field or rest on the bench, the tag gauge that pays for
/// swapping them, and the areas to which a stage may confine a tag.
///
/// Whatever takes a slot's index does nothing for one outside 0 to 5.
#pragma once

#include "battle/flow/BattleTypes.h"
#include "core/ITFBase.h"
#include "core/util/DeltaImp.h"
#include "engine/base/OrderedMap.h"
#include "net/http/ListeningComponent.h"
#include "records/UniqueId.h"
#include "triggers/engine/core/TriggerArguments.h"
#include "triggers/engine/core/TriggerEvent.h"

#include <array>

namespace game {

class QZActor;
class QZMedal;
class QZUserAITriggerSystem;

class BattleDeckTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(BattleDeckTF, ListeningComponent)

public:
    using ActorRef = engine::Ref<QZActor>;

    static constexpr std::int32_t deckCount = 6;
    /// The cards that the HUD shows.
    static constexpr std::int32_t benchDeckCount = 3;
    static constexpr std::int32_t tagGaugeDivideCount = 3;
    /// In place of the key of one restrictive tag area.
    static constexpr std::int32_t AllAreas = -1;

    /// Whether a medal fights with the level that its stage has set.
    enum class RevisedData { No, Yes };
    enum class TimeBase { Scaled, Unscaled };

    /// A circle into which the unit that replaces the slot's own must be dropped.
    struct RestrictiveTagArea {
        RestrictiveTagAreaSpace space = RestrictiveTagAreaSpace::Local;
        float angle = 0.0f;     ///< in degrees about the vertical
        float distRatio = 0.0f; ///< of its centre, as a share of the longest tag
        float radius = 0.0f;
        engine::Ref<engine::GameObject> effectObject; ///< shows it and goes with it; may be absent
    };

    struct DeckInfo {
        std::int32_t charListTableID = 0;
        unique::id actorUniqueID; ///< the medal's; zero for an empty slot
        DeltaImp healDelta = DeltaImp::zero();
        float targetHealValue = 0.0f; ///< the HP at which the bench stops healing
        DeltaImp skillHealDelta = DeltaImp::zero();
        float targetSkillHealValue = 0.0f; ///< the active skill's charge at which the bench stops charging
        DeckStatus status = DeckStatus::None;
        engine::OrderedMap<std::int32_t, RestrictiveTagArea> dicRestrictiveTagArea;
    };

    // The slots.

    /// Makes the medal's unit, which stays out of sight until its slot gets a status.
    ActorRef AddDeck(const engine::Ref<QZMedal>& medal, std::int32_t deckIndex, std::int32_t team,
                     RevisedData revisedData = RevisedData::No);
    engine::Routine AddDeckAsync(engine::Ref<QZMedal> medal, std::int32_t deckIndex, std::int32_t team,
                                 std::function<void(ActorRef)> callback);
    /// What the relay and the battle record call the unit of a slot.
    static std::uint16_t GetShortUniqueID(std::int32_t deckIndex, std::int32_t team);
    /// Destroys the units and frees the user AI.
    virtual void ClearDeck();
    void OnBattleEnded() override;

    /// Moves the unit onto the field, to the bench or into the player's hand.
    void ChangeDeckStatus(std::int32_t deckIndex, DeckStatus status);
    DeckInfo* GetDeck(std::int32_t deckIndex);
    const DeckInfo* GetDeck(std::int32_t deckIndex) const;
    ActorRef GetDeckActor(std::int32_t deckIndex) const;
    static ActorRef GetDeckActor(const DeckInfo& deck);
    /// -1 for a unit that is in no slot.
    std::int32_t GetDeckIndex(const ActorRef& actor) const;
    /// 0 for an empty slot.
    std::array<std::int64_t, deckCount> GetMedalNo() const;

    /// The units on the field, in the order in which they came.
    const std::vector<ActorRef>& listActiveActor() const { return m_listActiveActor; }
    /// The one that was hit longest ago comes first.
    static void SortByLastHitTime(std::vector<ActorRef>& actors);
    void SortActiveActorsByLastHitTime() { SortByLastHitTime(m_listActiveActor); }
    /// For a unit that has changed its body.
    void RefreshDeckActor(const ActorRef& oldActor, const ActorRef& newActor);
    /// Stops the mixed actions of the units on the field.
    void FinishStage();

    // The tag gauge.

    const DeltaImp& tagCooltime() const { return m_tagCooltime; }
    /// The seconds that fill the whole gauge.
    float maxTagCooltime() const { return m_maxTagCooltime; }
    /// How many whole steps the gauge has, 0 to `tagGaugeDivideCount`.
    std::int32_t GetTagGaugeValue() const;
    bool canTag() const { return GetTagGaugeValue() != 0; }
    void SpendTagGauge();
    /// Fills it to that share.
    void ResetTagCooltime(float ratio);
    /// 2 fills it twice as fast; what it holds stays.
    void ResetTagCooltimeSpeed(float ratio);
    void ResetCooltimeTimeScale(TimeBase timeBase);

    // The bench heals a unit and charges its active skill, each by a limited amount for one stay.

    void RefreshHeal(std::int32_t deckIndex);
    void RefreshSkillHeal(std::int32_t deckIndex);
    /// Gives the units on the bench that share of their HP and skill gauge, and begins their stay anew.
    void RefreshBenchUnitStatus(float hpRatio, float skillRatio);

    // Restrictive tag areas.

    /// False for a key that the slot has already; the effect object then stays the caller's.
    bool AddRestrictiveTagArea(std::int32_t deckIndex, std::int32_t key, RestrictiveTagAreaSpace space, float angle,
                               float distRatio, float radius, const engine::Ref<engine::GameObject>& effectObject);
    /// Null for none; for use within the call.
    const RestrictiveTagArea* GetRestrictiveTagArea(std::int32_t deckIndex, std::int32_t key) const;
    bool HasRestrictiveTagArea(std::int32_t deckIndex) const;
    void RemoveRestrictiveTagArea(std::int32_t deckIndex, std::int32_t key);
    /// Whether `dropPickPosition` lies in one of the slot's areas; true where it has none.
    bool IsInsideRestrictiveTagArea(std::int32_t deckIndex) const;

    // The user AI plays the deck by the trigger file of `userAITableID`.

    void InitializeUserAI(std::int32_t team);
    QZUserAITriggerSystem& aiTriggerSystem() const { return *m_aiTriggerSystem; }
    virtual void OnEvent(TriggerEvent::EventType eventType, const TriggerArguments& arguments = {});

    /// Without it the gauge doesn't fill and the bench doesn't heal.
    bool enableTag = true;
    engine::Vector3 expectedDropPosition; ///< where the dragged unit would land
    engine::Vector3 dropPickPosition;     ///< the ground that the drag has picked: the next tag lands there
    std::int32_t userAITableID = 0;       ///< THUserAITable; 0 for none

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    DeckInfo* BeginSlot(const engine::Ref<QZMedal>& medal, std::int32_t deckIndex);

    void CreateActor(QZActor& actor);
    void DestroyActor(QZActor& actor, std::int32_t deckIndex);
    static void CreateDragActor(QZActor& actor);
    void DropActor(QZActor& actor, DeckInfo& deck);
    static void DropCancelActor(QZActor& actor);

    void BeginTagGauge();
    void UpdateTagCooltime();
    void UpdateHeal();
    void UpdateRestrictiveTagArea();

    std::array<DeckInfo, deckCount> listDeck;
    std::vector<ActorRef> m_listActiveActor;
    float m_maxTagCooltime = 0.0f;
    DeltaImp m_tagCooltime = DeltaImp::zero();
    std::int32_t prevTagGaugeValue = 0;
    float benchHealRatio = 0.0f;       // of the maximum HP, in a second
    float benchHealMaxRatio = 0.0f;    // of the maximum HP, in one stay
    float benchSkillHealSecond = 0.0f; // in one stay
    std::shared_ptr<QZUserAITriggerSystem> m_aiTriggerSystem;
};

} // namespace game
