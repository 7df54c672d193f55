/// The parts that show a kind of medal. For an empty record, or one without its row, they show nothing.
#pragma once

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game::Parts::Characters {

/// Null for no record and an empty one, which may still hold the row of what it was before.
const THCharList* ShownRow(const std::shared_ptr<CharacterData>& data);
/// Null unless it is the record of a medal that has its values.
const QZMedalData* ShownMedal(const std::shared_ptr<CharacterData>& data);

/// Writes the name on the text of its object.
class CharacterName : public SetByCharacter {
    LEAF_PART(CharacterName, SetByCharacter)

public:
    bool Set(std::string name) { return SetText(GetComponent<LocalizeText>(), std::move(name)); }
    bool SetByTableID(std::string_view key) { return SetTextKey(GetComponent<LocalizeText>(), key); }
    void SetDefaultName(RecordRef data);

private:
    bool m_UseCustomName = false; // the one that the owner gave the medal
};

class CharacterPortrait : public SetByCharacter {
    LEAF_PART(CharacterPortrait, SetByCharacter)

public:
    void SetPortrait(const THCharList& row);
    bool LoadAndSetPortrait(std::string_view name) { return SetPicture(portrait, name); }
    bool ResetPortrait() { return SetPicture(portrait, {}); }
    bool SetHologram(TableEnum::limitedType limitedType);

private:
    Ref<LoadSpriteInSpriteAtlasImage> portrait;
    ObjectRef hologram;
};

/// The picture from the cut scene of the character's skill, in the BigPortrait of its object.
class CharacterBigPortrait : public SetByCharacter {
    LEAF_PART(CharacterBigPortrait, SetByCharacter)

public:
    void Set(const THCharList& row);
    bool SetPortraitPath(std::string_view path);
};

class BigPortraitPrefabParts : public PrefabPartsWithType<CharacterBigPortrait> {
    ENGINE_CLASS(BigPortraitPrefabParts, PrefabPartsWithType<CharacterBigPortrait>)

public:
    bool SetPortraitPath(std::string_view materialPath);
};

class BigTribe : public SetByCharacter {
    LEAF_PART(BigTribe, SetByCharacter)

public:
    bool Set(TableEnum::TRIBE tribe);

private:
    std::vector<ObjectRef> tribeObjects; // from Lustral on
};

/// What the parts with an icon for each value share. The icon is hidden while there is no sprite for it.
class IconByCharacter : public SetByCharacter {
    ENGINE_CLASS(IconByCharacter, SetByCharacter)

protected:
    void OnCreate() override;
    void SetIcon(const SpriteRef& sprite);

private:
    ImageRef m_Icon;

    bool m_isSet = false;
};

class Tribe : public IconByCharacter {
    LEAF_PART(Tribe, IconByCharacter)

public:
    struct Data {
        ENGINE_RECORD(Data)
        TableEnum::TRIBE m_Tribe{};
        SpriteRef m_IconSprite;
    };

    void Set(TableEnum::TRIBE tribe);

private:
    std::vector<Data> m_Data;
    TextRef m_Text;
};

class TribeColor : public SetByCharacter {
    LEAF_PART(TribeColor, SetByCharacter)

public:
    bool Set(TableEnum::TRIBE tribe);

    std::vector<ImageRef> images;

private:
    std::vector<engine::Color> colors; // from Lustral on
};

/// Brings the colours to images of the view around it.
class TribeColorPrefabParts : public PrefabPartsWithType<TribeColor> {
    ENGINE_CLASS(TribeColorPrefabParts, PrefabPartsWithType<TribeColor>)

protected:
    bool OnCreateParts() override;

private:
    std::vector<ImageRef> images;
};

/// The character's role in a deck.
class PositionIcon : public IconByCharacter {
    LEAF_PART(PositionIcon, IconByCharacter)

public:
    struct Data {
        ENGINE_RECORD(Data)
        TableEnum::PositionType m_PositionType{};
        SpriteRef m_IconSprite;
        std::string m_StringKey;
        engine::Color m_TextColor = engine::Color::White();
    };

    void Set(TableEnum::PositionType type);

protected:
    /// Null for a role without an entry.
    virtual void ShowEntry(const Data* entry);

private:
    std::vector<Data> m_Data;
};

/// The icon of a role with the role's name.
class Position : public PositionIcon {
    ENGINE_CLASS(Position, PositionIcon)

protected:
    void ShowEntry(const Data* entry) override;

private:
    TextRef m_Text;
};

class LimitedType : public SetByCharacter {
    LEAF_PART(LimitedType, SetByCharacter)
    ObjectRef theme;
};

/// The portrait of the character that alone may use an item; hidden for other items.
class PrivateUse : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(PrivateUse, BindFiendsByViewTableEditor)

public:
    void Set(std::int32_t itemId);
    bool SetActive(bool active) { return Show(root, active); }

private:
    ObjectRef root;
    Ref<CharacterPortrait> characterPortrait;
};

/// Gives the record's id to a PrivateUse: the bound one, or that of its object.
template <class Part>
class PrivateUseBy : public Part {
public:
    void Set(typename Part::RecordRef data) override {
        if (Own(this, privateUse)) privateUse->Set(data ? data->ItemID() : BaseItemData::NO_ID);
    }

protected:
    Ref<PrivateUse> privateUse;
};

NAMED_CLASS(CharacterPrivateUse, PrivateUseBy<SetByCharacter>)

/// Empty for a single one.
class CharacterQuantity : public SetByCharacter {
    LEAF_PART(CharacterQuantity, SetByCharacter)
    Ref<Quantity> m_Quantity;
};

/// Where the character is found.
class Obtain : public SetByCharacter {
    LEAF_PART(Obtain, SetByCharacter)
    TextRef text;
};

class Story : public SetByCharacter {
    LEAF_PART(Story, SetByCharacter)
    TextRef text;
};

/// The sprite tells the present rank, its colour the rank that the medal began with.
class Rank : public SetByCharacter {
    LEAF_PART(Rank, SetByCharacter)

public:
    // False when nothing changes.
    bool SetRank(std::int32_t curRank, std::int32_t baseRank);
    bool SetRevisedRank(std::int32_t revisedRank, std::int32_t baseRank);

    bool ShowBackground(bool isShown) { return Show(background, isShown); }
    /// Fills its parent, if asked to.
    void Stretch(bool stretches);

private:
    std::vector<SpriteRef> sprites; // both by the rank's number, with an entry for 0
    std::vector<engine::Color> colors;
    ObjectRef background;
    ImageRef rankImage;

    std::int32_t m_lastCurRank = -1;
    std::int32_t m_lastBaseRank = -1;
};

class RankPrefabParts : public PrefabPartsWithType<Rank> {
    ENGINE_CLASS(RankPrefabParts, PrefabPartsWithType<Rank>)

protected:
    bool OnCreateParts() override;

private:
    bool showBackground = true;
    bool stretch = false;
};

} // namespace game::Parts::Characters
