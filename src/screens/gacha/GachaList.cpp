#include "screens/gacha/GachaList.h"

#include "assets/loader/AssetLoads.h"
#include "tables/rows/CharacterRows.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(GachaListItem, FIELD(portrait), FIELD(rankParent), FIELD(nameText), FIELD(directoryOfPortraitAssetPath))
CLASS_TABLE(GachaList, FIELD(onSelected))

bool GachaListItem::Set() {
    const std::shared_ptr<GachaListItemData> data = Data();
    if (!data) return false;
    const std::string path = SundriesFunc::GetAssetPath(directoryOfPortraitAssetPath, data->portrait, ".png");
    Parts::SetSprite(portrait, SundriesFunc::LoadAsset<engine::Sprite>(path));
    SetName(data->characterName);
    SetRank(data->rank);
    return true;
}

void GachaListItem::SetName(std::string_view textId) {
    Parts::SetTextKey(nameText, textId);
}

void GachaListItem::SetRank(std::int32_t rank) {
    if (!rankParent) return;
    for (const engine::Ref<engine::GameObject>& mark : rankParent->Children())
        mark->SetActive(std::cmp_equal(mark->SiblingIndex() + 1, rank));
}

const GachaList::ItemList& GachaList::Items() const {
    if (m_items) return *m_items;
    m_items.emplace();
    for (const THCharList* row : GTableMng::Instance().FindItems<THCharList>([](const THCharList&) { return true; })) {
        GachaListItemData& item = *m_items->emplace_back(std::make_shared<GachaListItemData>());
        item.key = item.characterID = row->key;
        item.characterName = row->name;
        item.rank = static_cast<std::int32_t>(row->rank);
        item.portrait = row->portraitName;
    }
    return *m_items;
}

} // namespace game
