/// The places of a cutscene's cast. A slot makes or borrows its actor and holds it as a child, so that whatever moves
/// the slot moves the actor. What it made ends with it; what it borrowed goes back.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "battle/actions/signals/SignalEnums.h"
#include "tables/TableEnum.h"

#include <optional>

namespace game {

class QZActor;
class TraceLine;

class CutsceneSlot : public ComponentEx {
    ENGINE_CLASS(CutsceneSlot, ComponentEx)

public:
    using Names = std::vector<std::string>;
    /// Whether the actor is only made ready, and stays hidden where it is.
    enum class AllocOnly { No, Yes };

    /// Absent while the slot is empty.
    engine::Ref<QZActor> actorBase() const;

    /// The trace lines on the slot's own object.
    const std::vector<engine::Ref<TraceLine>>& listTraceLineBase() const { return m_listTraceLineBase; }
    engine::Ref<TraceLine> FindTraceLineBase(std::string_view keyName) const;

    /// Whether the root motion of its clips carries the actor over the ground.
    virtual void EnableCalculateRootmotionInsideAniBase(bool enable);

protected:
    CutsceneSlot() = default;

    void OnCreate() override;

    /// For an awaited creation. An actor that comes too late for the slot is destroyed.
    std::function<void(const engine::Ref<QZActor>&)> TakeCreatedActor();
    void LoadClips(const Names& listAdditionalAnimation) const;
    void Attach() const;
    /// Takes back what the cutscene has set on its actor's body, whose next user doesn't expect it.
    void ResetBody();
    void DestroyActor();

    std::int32_t fixedUnitCharTableID = -1; ///< In THCharList, for the fixed units.
    Held<QZActor> m_actorBase;

private:
    std::vector<engine::Ref<TraceLine>> m_listTraceLineBase;
};

/// For the player's avatar and other people.
class QZCutsceneAvatar : public CutsceneSlot {
    ENGINE_CLASS(QZCutsceneAvatar, CutsceneSlot)

public:
    using AvatarType = CutsceneAvatarType;

    void CreateAvatar(AllocOnly allocOnly, const Names& listAdditionalAnimation = {},
                      const Names& listForcePieceElement = {});
    engine::Routine CreateAvatarAsync(AllocOnly allocOnly, Names listAdditionalAnimation = {},
                                      Names listForcePieceElement = {});

    /// Switching it off puts the actor back where it stood when it was switched on.
    void EnableCalculateRootmotionInsideAniBase(bool enable) override;

    AvatarType avatarType{};

protected:
    void OnDestroy() override { DestroyActor(); }

private:
    bool HasFixedUnit() const;
    void Place(AllocOnly allocOnly) const;

    engine::Vector3 firstApplyRootmotionPivot;
};

/// For creatures: of the player's deck, of the stage, fixed ones, or the one that was drawn.
class QZCutsceneActor : public CutsceneSlot {
    ENGINE_CLASS(QZCutsceneActor, CutsceneSlot)

public:
    using ActorType = CutsceneActorType;

    /// Nothing is borrowed ahead of the playback.
    void CreateActor(AllocOnly allocOnly, const Names& listAdditionalAnimation = {});
    engine::Routine CreateActorAsync(AllocOnly allocOnly, Names listAdditionalAnimation = {},
                                     Names listForcePieceElement = {});
    /// Holds an actor that is handed in, shown or hidden as it is. Of several only the last is given back.
    void CreateGachaActor(const engine::Ref<QZActor>& actor, const Names& listAdditionalAnimation = {});

    /// For an actor that changes its body: the slot that holds it goes on with the new one.
    static void ApplyChangeActor(const QZActor& origActor, const engine::Ref<QZActor>& changeActor);

    ActorType actorType{};

protected:
    void OnDestroy() override;

private:
    struct Character {
        std::int32_t charTableID = 0;
        float scaleFactor = 1.0f;
    };

    bool IsAmong(ActorType first, ActorType last) const { return actorType >= first && actorType <= last; }
    bool MakesItsActor() const;
    bool BorrowsFromDeck() const;
    /// None when the slot has its actor, or nobody to make.
    std::optional<Character> CharacterToMake() const;
    engine::Ref<QZActor> FindDeckActor() const;
    void Borrow(const engine::Ref<QZActor>& actor);
    void Take(const engine::Ref<QZActor>& actor);
    void Place(AllocOnly allocOnly, const Names& listAdditionalAnimation);
    void GiveBack();
    /// The one that the actor hangs in now.
    static engine::Ref<QZCutsceneActor> FindSlotOf(const QZActor& actor);

    /// What a borrowed actor goes back to.
    struct Origin {
        engine::Ref<engine::GameObject> origParentTrans;
        engine::Vector3 origPos;
        engine::Quaternion origRotation;
        engine::Vector3 origLocalScale;
        UsingType origUsingType = UsingType::None;
        std::string origActionName;
        bool hadFallen = false;
    };

    std::int32_t monsterUnitTriggerMobID = -1;
    Origin m_origin;
    Names m_clips; // that the cutscene plays on its actor
};

/// Keeps parts of the player's avatar, such as a cap, from being shown while its object exists.
class QZCutscene_BlockAvatarParts : public engine::Component {
    ENGINE_CLASS(QZCutscene_BlockAvatarParts, engine::Component)

public:
    void SetBlock(bool block);

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    std::vector<TableEnum::Parts> blockPartsList;
    bool setBlockOnStart = true;
    bool setUnlockOnDestroy = true;
};

} // namespace game
