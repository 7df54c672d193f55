/// The cells of mails and notices.
#pragma once

#include "records/items/PostData.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/parts/Pieces.h"

namespace game {

class MyItemSimplePrefabParts;
class NewMarkPrefabParts;
class RemainingTimeText;

using PostRewardSlots = std::vector<engine::Ref<MyItemSimplePrefabParts>>;

/// Slots without a reward are hidden.
void ShowPostRewards(const PostRewardSlots& slots, const RecordList<PostReward>& rewards);
/// Tells the player why not.
bool HasRoomForReward(const PostReward& reward);

class PostItem : public SetToAllComponentItemDataComponentsWithType<PostData> {
    ENGINE_CLASS(PostItem, SetToAllComponentItemDataComponentsWithType<PostData>)

protected:
    bool Set() override;

    engine::Ref<LocalizeText> titleText;
    engine::Ref<LocalizeText> contentText;
    engine::Ref<RemainingTimeText> remainingTimeText;
    PostRewardSlots rewardSlots;
    engine::Ref<NewMarkPrefabParts> newMark;
};

class PostNoticeItem : public PostItem {
    ENGINE_CLASS(PostNoticeItem, PostItem)

public:
    void OnClickOpenNotice();
    bool IsExpired() const;

protected:
    bool Set() override;

private:
    engine::Ref<engine::Image> postTypeIcon;
    std::vector<engine::Ref<engine::GameObject>> Shades; // on a notice that was read
    std::vector<Parts::SpriteRef> sprites;               // by type, from NoticeNormal on
};

} // namespace game
