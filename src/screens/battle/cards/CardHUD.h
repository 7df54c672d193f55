/// The bar with a card for each medal on the bench, and the gauge that pays for tagging them in.
#pragma once

#include "net/http/Listening.h"
#include "ui/framework/views/ViewController.h"

#include <array>

namespace engine {
class CanvasRect;
class ClipPlayer;
class Image;
} // namespace engine

namespace game {

class AnimationPlayer;
class Medal;
class MUEffect;

/// The battle's own screen, below all of its HUDs.
class BattleUI : public ViewControllerInMain {
    ENGINE_CLASS(BattleUI, ViewControllerInMain)

public:
    /// A tutorial has no pause menu, so there it asks whether to leave the client.
    void OnBackPressed(bool pressed) override;
};

class CardHUD : public Listening<ViewControllerInCommon> {
    ENGINE_CLASS(CardHUD, Listening<ViewControllerInCommon>)

public:
    static constexpr std::int32_t SlotCount = 3;
    static constexpr const char* KEY_ANIMATION_NAME_TAG_ON = "CardHUD_Tag_On";
    static constexpr const char* KEY_ANIMATION_NAME_TAG_OFF = "CardHUD_Tag_Off";

    /// Each full segment pays for one tag. The lists have an entry for each segment.
    struct TagGaugeUI {
        ENGINE_RECORD(TagGaugeUI)

        static constexpr const char* KEY_ANIMATION_NAME_TAG_GAUGE_UP = "Tag_Gauge_Up";
        static constexpr const char* KEY_ANIMATION_NAME_TAG_GAUGE_DOWN = "Tag_Gauge_Down";

        void Initialize();
        /// 0 to 1, of all segments together.
        void SetGauge(float gauge);

        std::int32_t MaxCount = 3;
        engine::Ref<MUEffect> possibleEffect;
        std::vector<engine::Ref<engine::Image>> gaugeImage;
        std::vector<engine::Ref<engine::Image>> gaugeFullImage;
        std::vector<engine::Ref<engine::ClipPlayer>> gaugeAnimation;
        std::vector<engine::Ref<MUEffect>> edgeLineEffect;

        std::int32_t count = 0; ///< How many segments are full.
        std::vector<engine::Ref<MUEffect>> fullEffect;
        std::vector<engine::Ref<MUEffect>> maintenanceEffect;
        std::vector<bool> isState; ///< Whether each was full when it was last drawn.
        std::int32_t prevCount = 0;

    private:
        void SetSegment(size_t segment, float partial);
    };

    enum class ChangeEffect { No, Yes };

    /// -1 for an empty slot, and outside the bar.
    std::int32_t GetSlotDeckIndex(std::int32_t slotIndex) const;
    void SetSlotDeckIndex(std::int32_t slotIndex, std::int32_t deckIndex, ChangeEffect changeEffect);
    /// -1 when no card stands for it.
    std::int32_t FindSlot(std::int32_t deckIndex) const;
    void SetVisibleSlot(std::int32_t slotIndex, bool enable);
    /// Absent outside the bar.
    engine::Ref<Medal> Card(std::int32_t slotIndex) const;

    // For the cards.

    void EnablePhysicsExhibit(bool enable);
    void MedalChangeChargeAnimation(bool play);
    /// The finger moves the joint; the pivot swings after it, with the dragged medal below.
    const engine::Ref<engine::GameObject>& physicsDragJoint() const { return m_physicsDragJoint; }
    const engine::Ref<engine::GameObject>& physicsDragPivot() const { return m_physicsDragPivot; }

    /// False without a deck.
    bool UpdateGauge();

    engine::Ref<engine::CanvasRect> slotRoot;
    engine::Ref<engine::GameObject> moveGaugeRoot; ///< Where the cards' gauges stay while a card is dragged.
    TagGaugeUI tagGaugeUI;

protected:
    void OnCreate() override;
    void OnFrame() override { UpdateGauge(); }
    void OnDisable() override { m_showTagUIwaitTime.reset(); }
    void OnDestroy() override;
    void OnViewWillAppear(bool first) override;

private:
    // For triggers.
    template <std::int32_t Slot>
    std::int32_t DeckIndexOf() const {
        return GetSlotDeckIndex(Slot);
    }
    template <std::int32_t Slot>
    void SetDeckIndexOf(std::int32_t deckIndex) {
        SetSlotDeckIndex(Slot, deckIndex, ChangeEffect::No);
    }
    template <std::int32_t Slot>
    void SetEnableOf(bool enable);
    template <std::int32_t Slot>
    void SetVisibleOf(bool visible) {
        SetVisibleSlot(Slot, visible);
    }

    /// Follows a replay's tags. The rest of the command doesn't concern the bar.
    void OnCmdTag(std::uint16_t toDeactiveUnitUniqueID, float sendTick, std::uint16_t toActiveUnitUniqueID,
                  engine::Vector3 dropPos, engine::Vector3 dir, float hp, float coolTimeRatio);
    engine::Routine WatchTag();
    engine::Routine PlayTagAnimation();

    engine::AssetRef<engine::GameObject> medalObject;
    std::vector<engine::Ref<engine::GameObject>> slotRoots;
    std::vector<engine::Ref<engine::GameObject>> slotBackRoots;
    engine::AssetRef<engine::GameObject> physicsDragJointObject;
    engine::AssetRef<engine::GameObject> physicsDragPivotObject;
    std::vector<float> medalChargeAniWaitTime;

    engine::Ref<AnimationPlayer> m_animationPlayer;
    std::array<engine::Ref<Medal>, SlotCount> m_medalBase;
    bool m_tagOn = true;
    std::optional<float> m_showTagUIwaitTime; // none until it is measured
    engine::RoutineHandle m_watchingTag;
    engine::Ref<engine::GameObject> m_physicsDragJoint;
    engine::Ref<engine::GameObject> m_physicsDragPivot;
};

} // namespace game
