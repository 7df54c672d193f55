/*
 * Chooses frames, sprites and visibility by the type of an item record. FrameAndPortrait keeps the
 * record, picks a pair of sprites in one of its frame methods, then settles whether the frame is
 * visible and reports the portrait to its listeners. Its PrefabParts class hands over the
 * template's settings and listens to that report. The other parts decide from the record alone or
 * with a broadcaster's help. They read the record unchecked, so it must not be null.
 */
#include "ui/parts/families/BaseItemParts.h"

#include "engine/draw/assets/Sprite.h"
#include "state/inventory/QZItem.h"

namespace game::Parts::BaseItems {

using TableEnum::ItemType;

ENUM_TABLE(ItemKind, MEMBER(None), MEMBER(Character), MEMBER(NonCharacter))

CLASS_TABLE_NAMED("FrameAndPortrait.ItemSprites", FrameAndPortrait::ItemSprites, FIELD(m_Background),
                  FIELD(m_Foreground))
CLASS_TABLE(FrameAndPortrait, FIELD(background), FIELD(foreground), FIELD(portrait), FIELD(characterBackgroundSprite),
            FIELD(characterForegroundSprite), FIELD(characterForegroundSpriteMaxLevel), FIELD(itemSprites),
            FIELD(goodsBackgroundSprite), FIELD(goodsForegroundSprite), FIELD(soulBackgroundSprite),
            FIELD(soulForegroundSprite), FIELD(noneBackgroundSprite), FIELD(noneForegroundSprite),
            FIELD(onSetTargetGraphic), FIELD(hideFrameIfNotMedal))
CLASS_TABLE(FrameAndPortraitPrefabParts, FIELD(showFrame), FIELD(hideFrameIfNotMedal), FIELD(onSetTargetGraphic))
CLASS_TABLE(ShowOrHide, FIELD(showTypes), FIELD(hideTypes), FIELD(hideAtCreation))
CLASS_TABLE(ShowForOwnFamily)
CLASS_TABLE(SwitchableImage, FIELD(characterSprite), FIELD(qzItemSprite))

void FrameAndPortrait::Set(RecordRef data) {
    // Stored before the branches, because the character and item frames read m_data.
    m_data = data;
    if (data->ItemType() == ItemType::None)
        SetDefault();
    else if (data->ItemType() == ItemType::Goods)
        SetGoodsFrame();
    else if (data->ItemType() == ItemType::Char)
        SetCharacterFrame();
    else
        SetItemFrame();
    // With hideFrameIfNotMedal set, only a Char keeps its frame; otherwise the frame is shown for
    // every type, None included.
    ShowFrame(!hideFrameIfNotMedal || data->ItemType() == ItemType::Char);
    onSetTargetGraphic.Call(portrait);
}

void FrameAndPortrait::ShowFrame(bool isShown) {
    Show(background, isShown);
    Show(foreground, isShown);
}

void FrameAndPortrait::SetCharacterFrame() {
    // A Char record of another class, or one without a medal, gets the ordinary foreground.
    const auto* medal = dynamic_cast<const MedalData*>(m_data.get());
    const bool isAtTop = medal && medal->Medal() && medal->Medal()->IsMaxLevelAndMaxRank();
    SetFrame(characterBackgroundSprite, isAtTop ? characterForegroundSpriteMaxLevel : characterForegroundSprite);
}

void FrameAndPortrait::SetItemFrame() {
    const auto* item = dynamic_cast<const ItemData*>(m_data.get());
    // A record that is no ItemData counts as Inven::None and so ends up with grade 0.
    const TableEnum::Inven inven = item ? item->inven() : TableEnum::Inven::None;
    if (inven == TableEnum::Inven::Soul) return SetSoulFrame();
    const bool hasGrade = inven == TableEnum::Inven::Equip || inven == TableEnum::Inven::Etc;
    // item needs no check here: hasGrade is true only if inven was read from it.
    SetNonCharacterFrame(hasGrade ? item->ItemListData()->grade : 0);
}

void FrameAndPortrait::SetNonCharacterFrame(std::int32_t grade) {
    // Grades count from 1 and the list from 0, so grade 3 takes entry 2. Grade 0 asks for -1,
    // which is left to Nearest.
    const ItemSprites sprites = Nearest(itemSprites, grade - 1);
    SetFrame(sprites.m_Background, sprites.m_Foreground);
}

void FrameAndPortrait::SetFrame(const SpriteRef& back, const SpriteRef& front) {
    SetBackground(back);
    SetForeground(front);
}

bool FrameAndPortraitPrefabParts::OnCreateParts() {
    const Ref<FrameAndPortrait> part = PartsComponent();
    part->ShowFrame(showFrame);
    part->SetHideFrameIfNotMedal(hideFrameIfNotMedal);
    // Removed before it is added, so that a repeated call leaves one registration.
    part->onSetTargetGraphic.Remove<&FrameAndPortraitPrefabParts::OnSetTargetGraphic>(this);
    part->onSetTargetGraphic.Add<&FrameAndPortraitPrefabParts::OnSetTargetGraphic>(this);
    return true;
}

bool FrameAndPortraitPrefabParts::OnDestroyParts() {
    PartsComponent()->onSetTargetGraphic.Remove<&FrameAndPortraitPrefabParts::OnSetTargetGraphic>(this);
    return true;
}

ImageRef FrameAndPortraitPrefabParts::ImageOf(ImageRef FrameAndPortrait::* image) {
    const Ref<FrameAndPortrait> part = PartsComponent();
    // The caller names the image by a pointer to member; without a part the answer is null.
    return part ? part.Get()->*image : nullptr;
}

void ShowOrHide::Set(RecordRef data) {
    if (data->ItemType() == ItemType::None) return ShowFor(ItemKind::None);
    ShowFor(data->ItemType() == ItemType::Char ? ItemKind::Character : ItemKind::NonCharacter);
}

// Hidden for None, without a broadcaster, or when the broadcaster does not take this record.
void ShowForOwnFamily::Set(RecordRef data) {
    const auto broadcaster = GetComponent<BaseItemBroadcaster>();
    Show(this, data->ItemType() != ItemType::None && broadcaster && broadcaster->Takes(data.get()));
}

// Types that fit neither branch leave the present sprite in place.
void SwitchableImage::Set(RecordRef data) {
    if (data->ItemType() == ItemType::Char)
        SetSprite(GetComponent<engine::Image>(), characterSprite);
    else if (QZItem::IsQZItemType(data->ItemType()))
        SetSprite(GetComponent<engine::Image>(), qzItemSprite);
}

} // namespace game::Parts::BaseItems
