/// The parts that show a row of the table of items. For an empty record they show nothing.
#pragma once

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace engine {
class HorizontalLayout;
}

namespace game {
class MyItemSimplePrefabParts;
struct THUserFrame;
} // namespace game

namespace game::Parts::Items {

/// Null for no record and an empty one, which may still hold the row of what it was before. A part or frame that the
/// player doesn't own has its row, though the record holds no item.
const THItemList* ShownRow(const std::shared_ptr<ItemData>& data);

class ItemPortrait : public SetByItem {
    LEAF_PART(ItemPortrait, SetByItem)

public:
    // False without the image loader.
    bool SetPortrait(const THItemList& row) { return LoadAndSetPortrait(row.icon); }
    bool SetEXPPortrait();
    bool SetFixedIconPortrait(std::string_view path) { return LoadAndSetPortrait(path); }
    bool LoadAndSetPortrait(std::string_view path) { return SetPicture(portrait, path); }

private:
    Ref<LoadSpriteInSpriteAtlasImage> portrait;
};

// These four write to the text of their object.

class ItemName : public SetByItem {
    LEAF_PART(ItemName, SetByItem)

public:
    /// Empty for a record that is no item.
    template <std::same_as<BaseItemData> Any>
    void Set(const std::shared_ptr<Any>& data) {
        Set(std::dynamic_pointer_cast<ItemData>(data));
    }
    bool Set(std::string_view key) { return SetTextKey(GetComponent<LocalizeText>(), key); }
};

class ItemDescription : public SetByItem {
    LEAF_PART(ItemDescription, SetByItem)
};

/// The kind of the main option.
class ItemAbilityDescription : public SetByItem {
    LEAF_PART(ItemAbilityDescription, SetByItem)
};

/// The special skill of a unique item.
class ItemUniqueDescription : public SetByItem {
    LEAF_PART(ItemUniqueDescription, SetByItem)
};

class ItemUniqueShowOrHide : public SetByItem {
    LEAF_PART(ItemUniqueShowOrHide, SetByItem)

public:
    /// What happens to the object for a unique item.
    enum class ShowHide : std::int32_t { Show = 0, Hide = 1 };

private:
    ShowHide state = ShowHide::Show;
};
ENGINE_ENUM(ItemUniqueShowOrHide::ShowHide)

class ItemUniqueDescriptionOpenTooltip : public SetByItem {
    LEAF_PART(ItemUniqueDescriptionOpenTooltip, SetByItem)

public:
    void OnSelected(ObjectRef button);
    void OnDeselected() { CloseToolTip(); }
    void CloseToolTip();

private:
    engine::Vector2 pivot;

    std::string m_nameKey;
    std::string m_descKey; // the finished text
};

/// The grade of equipment as overlapping stars.
class ItemStarGrade : public SetByItem {
    LEAF_PART(ItemStarGrade, SetByItem)

public:
    void SetGrade(std::int32_t grade);

private:
    std::vector<ObjectRef> gradeIcon;
    Ref<engine::HorizontalLayout> layoutGroup;
    float spacingOffset = 1.0f;
};

class ItemTag : public SetByItem {
    LEAF_PART(ItemTag, SetByItem)

public:
    struct GradeTagInfo {
        ENGINE_RECORD(GradeTagInfo)
        std::int32_t grade = 0;
        ObjectRef tagObject;
    };

private:
    std::vector<GradeTagInfo> gradeTags;
    ObjectRef uniqueEquipTag;
    ObjectRef fusionMaterialTag;
};

/// Names and shows the character that alone may use a live item; hidden for other items.
class ItemExclusively : public SetByItem {
    LEAF_PART(ItemExclusively, SetByItem)

public:
    /// Shows again what it has found.
    void set();

private:
    TextRef text;
    Ref<MyItemSimplePrefabParts> target;

    std::shared_ptr<MyMedalData> m_character;
    std::string m_description;
};

/// The picture behind a profile frame.
class AvatarThumbnailBackPanel : public SetByItem {
    LEAF_PART(AvatarThumbnailBackPanel, SetByItem)

public:
    void SetBackPanel(std::int32_t frameID);
    void SetBackPanel(const THUserFrame& row);

private:
    Ref<LoadSpriteInSpriteAtlasImage> portrait;
};

/// Dims the cell while the screen asks for it.
class BlockItem : public SetByItem {
    LEAF_PART(BlockItem, SetByItem)
    ObjectRef background;
};

/// The cover of a part or frame that the player doesn't own.
class ItemUnlockActive : public SetByItem {
    LEAF_PART(ItemUnlockActive, SetByItem)
};

/// The cover of a part or frame that the player doesn't own, with an icon of the way to it.
class ItemUnlockState : public ItemUnlockActive {
    LEAF_PART(ItemUnlockState, ItemUnlockActive)

public:
    /// `value` is the quest, or the item that it costs.
    void SetLockIcon(TableEnum::unlockType type, std::int32_t value);

private:
    Ref<SetByItem> iconGoods;
    ObjectRef iconQuest;
    ObjectRef iconAchievement;
    ObjectRef iconSpecial;
};

} // namespace game::Parts::Items
