/// The parts that show a wanted dungeon. Its broadcaster also serves the parts of stages.
#pragma once

#include "records/stages/WantedDungeonData.h"
#include "ui/parts/stages/StageParts.h"

namespace game {

class UserAvatarThumbnailPrefabParts;

NAMED_CLASS(SetByWantedDungeon, SetBy<WantedDungeonData>)
template <class T>
using SetToAllWantedDungeonComponentsWithType = ForRecord<T, SetToAll<SetByWantedDungeon, StageBroadcaster>>;
NAMED_CLASS(SetToAllWantedDungeonComponents, SetToAllWantedDungeonComponentsWithType<WantedDungeonData>)

} // namespace game

namespace game::Parts {
class Rewards;
} // namespace game::Parts

namespace game::Parts::WantedDungeons {

/// The base of the parts that write the text of their object. A text that has a key in the template keeps it, and gets
/// the part's words filled in.
class WantedDungeonText : public SetByWantedDungeon {
    ENGINE_CLASS(WantedDungeonText, SetByWantedDungeon)

protected:
    void ShowKey(std::string_view key);

private:
    std::optional<std::string> m_firstTextID; // read before the first text takes its place
};

class WantedDungeonName : public WantedDungeonText {
    LEAF_PART(WantedDungeonName, WantedDungeonText)
};

class WantedDungeonDescription : public WantedDungeonText {
    LEAF_PART(WantedDungeonDescription, WantedDungeonText)
};

/// The lowest without rows.
class WantedDungeonDifficultyText : public WantedDungeonText {
    LEAF_PART(WantedDungeonDifficultyText, WantedDungeonText)
};

class WantedDungeonDifficulty : public SetByWantedDungeon {
    LEAF_PART(WantedDungeonDifficulty, SetByWantedDungeon)
    std::vector<ObjectRef> difficulties; // one more shows with each
};

// Each of these four writes to the fitting component of its object.

class WantedDungeonBigPortrait : public SetByWantedDungeon {
    LEAF_PART(WantedDungeonBigPortrait, SetByWantedDungeon)
};

class WantedDungeonMemberCount : public SetByWantedDungeon {
    LEAF_PART(WantedDungeonMemberCount, SetByWantedDungeon)
};

class WantedDungeonRemainingTime : public SetByWantedDungeon {
    LEAF_PART(WantedDungeonRemainingTime, SetByWantedDungeon)
};

class WantedDungeonRewards : public SetByWantedDungeon {
    LEAF_PART(WantedDungeonRewards, SetByWantedDungeon)
    Ref<Rewards> m_rewards;
};

class IsJoinedWantedDungeon : public SetByWantedDungeon {
    LEAF_PART(IsJoinedWantedDungeon, SetByWantedDungeon)
    ObjectRef target;
};

class IsNewWantedDungeon : public SetByWantedDungeon {
    LEAF_PART(IsNewWantedDungeon, SetByWantedDungeon)
    Ref<NewMarkPrefabParts> m_NewMark;
};

/// The marks that buy the boss's medal, and how many of them the player has. Hidden for a boss without any.
class WantedDungeonExchangeMark : public SetByWantedDungeon {
    LEAF_PART(WantedDungeonExchangeMark, SetByWantedDungeon)
    Ref<MyItemSimplePrefabParts> itemParts;
    TextRef itemCountText;
};

/// Who has opened it.
class WantedDungeonFriendInfo : public SetByWantedDungeon {
    LEAF_PART(WantedDungeonFriendInfo, SetByWantedDungeon)
    Ref<UserAvatarThumbnailPrefabParts> thumbnail;
    TextRef friendLevel;
    TextRef friendName;
    bool hideIfMine = false;
};

class WantedDungeonEnterStageButton : public SetByWantedDungeon {
    LEAF_PART(WantedDungeonEnterStageButton, SetByWantedDungeon)

public:
    /// Opens the dungeon's stage if that is open and has room, and turns the world to its night.
    void OnClickEnterStage();

private:
    std::shared_ptr<WantedDungeonData> m_wantedDungeonData;
};

} // namespace game::Parts::WantedDungeons
