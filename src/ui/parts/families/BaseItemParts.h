/// The parts that suit anything shown as an item.
#pragma once

#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game::Parts::BaseItems {

/// Frames the icon by the kind of thing, and an item by its grade. Other parts load the icon itself.
class FrameAndPortrait : public SetByBaseItem {
    LEAF_PART(FrameAndPortrait, SetByBaseItem)

public:
    using OnSetTargetGraphicEvent = engine::BoundEvent<ImageRef>;

    struct ItemSprites {
        ENGINE_RECORD(ItemSprites)
        SpriteRef m_Background;
        SpriteRef m_Foreground;
    };

    void ShowFrame(bool isShown);
    void SetHideFrameIfNotMedal(bool hides) { hideFrameIfNotMedal = hides; }

    void SetCharacterFrame();
    void SetGoodsFrame() { SetFrame(goodsBackgroundSprite, goodsForegroundSprite); }
    void SetSoulFrame() { SetFrame(soulBackgroundSprite, soulForegroundSprite); }
    void SetDefault() { SetFrame(noneBackgroundSprite, noneForegroundSprite); }
    void SetNonCharacterFrame(std::int32_t grade);
    bool SetBackground(const SpriteRef& sprite) { return SetSprite(background, sprite); }
    bool SetForeground(const SpriteRef& sprite) { return SetSprite(foreground, sprite); }

    ImageRef background;
    ImageRef foreground;
    ImageRef portrait;
    /// Gets the portrait after each record, for a button that tints it.
    OnSetTargetGraphicEvent onSetTargetGraphic;

private:
    void SetItemFrame();
    void SetFrame(const SpriteRef& back, const SpriteRef& front);

    SpriteRef characterBackgroundSprite;
    SpriteRef characterForegroundSprite;
    SpriteRef characterForegroundSpriteMaxLevel; // of the highest rank, too
    std::vector<ItemSprites> itemSprites;        // from grade 1 on
    SpriteRef goodsBackgroundSprite;
    SpriteRef goodsForegroundSprite;
    SpriteRef soulBackgroundSprite;
    SpriteRef soulForegroundSprite;
    SpriteRef noneBackgroundSprite;
    SpriteRef noneForegroundSprite;
    bool hideFrameIfNotMedal = false;

    std::shared_ptr<BaseItemData> m_data;
};

class FrameAndPortraitPrefabParts : public PrefabPartsWithType<FrameAndPortrait> {
    ENGINE_CLASS(FrameAndPortraitPrefabParts, PrefabPartsWithType<FrameAndPortrait>)

public:
    // Absent without the part.
    ImageRef background() { return ImageOf(&FrameAndPortrait::background); }
    ImageRef foreground() { return ImageOf(&FrameAndPortrait::foreground); }
    ImageRef portrait() { return ImageOf(&FrameAndPortrait::portrait); }

protected:
    bool OnCreateParts() override;
    bool OnDestroyParts() override;

private:
    ImageRef ImageOf(ImageRef FrameAndPortrait::* image);
    void OnSetTargetGraphic(ImageRef image) { onSetTargetGraphic.Call(image); }

    bool showFrame = true;
    bool hideFrameIfNotMedal = false;
    FrameAndPortrait::OnSetTargetGraphicEvent onSetTargetGraphic;
};

/// Shows its object for some kinds of records and hides it for others; hiding wins, and other kinds change nothing.
template <class Kind, class Part>
class ShowOrHideByKind : public Part {
public:
    using Type = Kind;

protected:
    void OnCreate() override {
        if (hideAtCreation && !m_isSet) Show(this, false);
    }
    void ShowFor(Kind kind) {
        const bool hides = Contains(hideTypes, kind);
        if (!hides && !Contains(showTypes, kind)) return;
        m_isSet = true;
        Show(this, !hides);
    }

    std::vector<Kind> showTypes;
    std::vector<Kind> hideTypes;
    bool hideAtCreation = false;

private:
    bool m_isSet = false;
};

enum class ItemKind : std::int32_t { None = 0, Character = 1, NonCharacter = 2 };
ENGINE_ENUM(ItemKind)

class ShowOrHide : public ShowOrHideByKind<ItemKind, SetByBaseItem> {
    LEAF_PART(ShowOrHide, ShowOrHideByKind)
};

/// For a cell that has a group for each family: shows its object only for a record that the broadcaster on that object
/// takes, and that isn't empty. The parts of other families would still show an earlier record.
class ShowForOwnFamily : public SetByBaseItem {
    LEAF_PART(ShowForOwnFamily, SetByBaseItem)
};

/// Gives the image of its object one sprite for medals and another for items.
class SwitchableImage : public SetByBaseItem {
    LEAF_PART(SwitchableImage, SetByBaseItem)
    SpriteRef characterSprite;
    SpriteRef qzItemSprite;
};

} // namespace game::Parts::BaseItems
