#include "ui/parts/lists/FriendMedalList.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/Image.h"

namespace game {

CLASS_TABLE(FriendMedalList, OWNED_LIST_MEMBERS, FIELD(maskImage), FIELD(onUpdateFriendMedals), METHOD(Sort),
            METHOD(OnUpdateFriendMedals))
CLASS_TABLE(FriendMedalListPrefabParts, OWNED_LIST_PARTS_MEMBERS, FIELD(customMaskSprite), FIELD(onUpdateFriendMedals))

void FriendMedalList::SortAndSet() {
    const engine::Ref<FriendMedalsFrom> source = SundriesFunc::FindInParents<FriendMedalsFrom>(&Owner());
    if (source && source->RefreshItems()) SortAndShow(source->items);
}

bool FriendMedalList::SetMaskImage(const engine::Ref<engine::Sprite>& sprite) {
    if (maskImage) maskImage->SetSprite(sprite);
    return static_cast<bool>(maskImage);
}

bool FriendMedalListPrefabParts::OnCreateParts() {
    FriendMedalList& list = *PartsComponent();
    Relay(list.onUpdateFriendMedals, onUpdateFriendMedals);
    if (customMaskSprite) list.SetMaskImage(customMaskSprite);
    return Base::OnCreateParts();
}

} // namespace game
