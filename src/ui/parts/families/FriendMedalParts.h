/// The parts that show the medal that a friend lends.
#pragma once

#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game::Parts::Medals {

/// The time until the medal can be borrowed again.
class FriendMedalRemainingTime : public SetByFriendMedal {
    LEAF_PART(FriendMedalRemainingTime, SetByFriendMedal)

public:
    void OnUpdateRemainingTime(std::int64_t seconds);

private:
    Ref<RemainingTimeText> remainingTimeText;
};

/// Marks one that has just become free again; hidden without a NewMarkPrefabParts on its object.
class IsNewFriendMedal : public SetByFriendMedal {
    LEAF_PART(IsNewFriendMedal, SetByFriendMedal)
};

/// On the text of its object, whose outline tells a player from a friend that the game provides.
class FriendNickname : public SetByFriendMedal {
    LEAF_PART(FriendNickname, SetByFriendMedal)
    engine::Color presetUserOutlineColor = engine::Color::White();
    engine::Color presetSystemOutlineColor = engine::Color::White();
};

/// For players it leaves the frame to FrameAndPortrait, which has set it before.
class SystemFriendFrame : public SetByFriendMedal {
    LEAF_PART(SystemFriendFrame, SetByFriendMedal)
    ImageRef foreground;
    SpriteRef systemFrame;
};

} // namespace game::Parts::Medals
