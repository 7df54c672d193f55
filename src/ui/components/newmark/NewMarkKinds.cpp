/*
 * Works out the counts of badges that look at the game's state themselves. GetNewCount reads the
 * holders, inventories or other badges afresh on each call and stores nothing, so a badge is as
 * current as its last Refresh. A missing holder gives zero, which hides the mark.
 */
#include "ui/components/newmark/NewMarkKinds.h"

#include "engine/animation/ClipPlayer.h"
#include "state/Holder.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "state/inventory/MedalInven.h"
#include "state/season/SeasonPassTF.h"
#include "tables/localize/StringMng.h"

namespace game {

CLASS_TABLE(PostNewMarkPrefabParts, FIELD(postType))
CLASS_TABLE(NewMarkExchangeLuckyBoxPrefabParts)
CLASS_TABLE(FullMarkPrefabParts, FIELD(m_InvenTypes), FIELD(m_TextKey), FIELD(m_PlayAnimation))
CLASS_TABLE(MultipleNewMark, FIELD(hideWhenFull), FIELD(fullMarkParts), FIELD(newMarkList))
CLASS_TABLE(NewMarkSetState, METHOD(SetOldState))

std::int32_t PostNewMarkPrefabParts::GetNewCount() {
    using enum PostTF::PostTab;
    const engine::Ref<PostTF> post = FindHolder<PostTF>();
    if (!post) return 0;
    // These two tabs count the posts listed for them. The notice tab has an unread number of its
    // own, and other values, NONE included, fall to unreadCount.
    if (postType == MAIL_TYPE_NORMAL || postType == MAIL_TYPE_FRIENDS)
        return static_cast<std::int32_t>(post->GetPostItemsByType(postType).size());
    return postType == MAIL_TYPE_NOTICE ? post->unreadNoticePostCount : post->unreadCount();
}

std::int32_t NewMarkExchangeLuckyBoxPrefabParts::GetNewCount() {
    const engine::Ref<SeasonPassTF> season = FindHolder<SeasonPassTF>();
    return season && season->CheckLuckyBoxExchange() ? 1 : 0;
}

bool FullMarkPrefabParts::OnCreateParts() {
    // Inactive children are searched too, because NewMark hides its picture in OnCreate.
    if (const auto player = partsObject()->GetComponentInChildren<engine::ClipPlayer>(engine::Search::WithInactive))
        player->SetPlaysAutomatically(m_PlayAnimation);
    PartsComponent()->SetText(StringMng::Get(m_TextKey));
    return true;
}

bool FullMarkPrefabParts::IsFull() const {
    // An inventory that doesn't exist yet counts as not full.
    const auto isFull = [](const auto& inventory) { return inventory && !inventory->HasEmptySpace(); };
    return std::ranges::any_of(m_InvenTypes, [&](TableEnum::InvenType type) {
        // Types other than MEDAL and COMMON never match, and an empty list of types is never full.
        return (type == TableEnum::InvenType::MEDAL && isFull(InvenTF::Medals())) ||
               (type == TableEnum::InvenType::COMMON && isFull(InvenTF::Items()));
    });
}

std::int32_t MultipleNewMark::GetNewCount() {
    if (hideWhenFull && fullMarkParts && fullMarkParts->GetNewCount() > 0) return 0;
    // The order of the list decides, and nothing is summed: counts of 0, 3 and 5 give 3. An empty
    // reference counts as 0 and is passed over.
    for (const engine::Ref<AbstractNewMarkPrefabParts>& mark : newMarkList)
        if (const std::int32_t count = mark ? mark->GetNewCount() : 0; count > 0) return count;
    return 0;
}

} // namespace game
