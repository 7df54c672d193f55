/// The row of an actor's buffs and debuffs: an icon for each ability id, with the number of its stacks.
#pragma once

#include "core/ComponentEx.h"
#include "tables/TableEnum.h"

namespace engine {
class ClipPlayer;
} // namespace engine

namespace game {

class LoadSpriteInSpriteAtlasImage;
class LocalizeText;
class QZAbility;
class QZActor;

class BuffIconsHUD : public ComponentEx {
    ENGINE_CLASS(BuffIconsHUD, ComponentEx)

public:
    /// One place of the row.
    struct BuffIconInfo {
        ENGINE_RECORD(BuffIconInfo)

        void Initialize();
        void Active(const std::string& buffIconName, std::int32_t viewCount, std::int32_t stacks, bool isNew);
        void Show() { Play(0); }
        void Idle() { Play(1); }
        engine::Routine Hide();

        engine::Ref<LoadSpriteInSpriteAtlasImage> icon;
        engine::Ref<LocalizeText> overlapCount;
        engine::Ref<engine::ClipPlayer> aniBase; ///< Its clips: appearing, idle, disappearing.
        std::vector<std::string> aniName;

    private:
        /// Gives the clip's seconds.
        float Play(size_t clip);
    };

    enum class Redraw { Later, Now };

    /// An ability without an icon is passed over.
    void SetBuffIcon(const std::shared_ptr<QZAbility>& ability, Redraw redraw);
    void ClearBuffIcons(Redraw redraw);
    /// An icon that has lost its last ability plays its clip first; the row is drawn anew after that.
    void UpdateBuffIcons();

    /// Shows what the actor has now.
    void ShowBuffsOf(QZActor& actor);
    /// Whether the actor's have changed since then, or the row has been emptied.
    bool IsOutdated(const QZActor& actor) const;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { m_removeRoutine.Stop(); }

private:
    using AbilityID = TableEnum::AbilityID;

    /// The abilities of one id.
    struct OverlapInfo {
        std::int32_t viewCount() const { return std::min(maxCount, overlapCount); }
        void Init(AbilityID id, std::int32_t stackLimit, bool allAreNew) { *this = {id, 0, allAreNew, stackLimit}; }

        AbilityID abilityID{}; // 0 for a free place
        std::int32_t overlapCount = 0;
        bool isNew = false;
        std::int32_t maxCount = 0;
    };

    /// The first id that the last refresh had and this one hasn't.
    std::optional<AbilityID> TakeRemovedID();
    void Group();
    void Draw();
    engine::Routine Disappear(AbilityID abilityID);

    std::vector<BuffIconInfo> buffIcons;

    std::vector<std::shared_ptr<QZAbility>> m_buffAbilityList;
    std::vector<OverlapInfo> m_listOverlap; // one for each icon
    std::optional<std::uint32_t> m_seenIconChanges;
    engine::RoutineHandle m_removeRoutine;
    std::vector<AbilityID> m_listLastUpdateAbility;
    std::vector<AbilityID> m_listCurUpdateAbility;
};

} // namespace game
