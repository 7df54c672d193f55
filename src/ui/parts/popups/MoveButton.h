/// One of the routes that the move popup offers: a place where an item can be got, a stage, a reason for a lock.
#pragma once

#include "records/ComponentItemData.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"

namespace game {

class InteractableOrNotButton;
class LoadSpriteInSpriteAtlasImage;
class LocalizeText;
class NewMarkPrefabParts;
class SetToAllStageComponents;

/// How one image of the cell is set.
struct MoveButtonSpriteData {
    enum class ShowState : std::int32_t {
        Default = 0, ///< as the template has it
        Hide = 1,
        Show = 2,
    };

    static const MoveButtonSpriteData DEFAULT;
    static const MoveButtonSpriteData HIDE;
    /// Shows the picture from the atlas that holds its folder.
    static MoveButtonSpriteData FromAssetPath(const std::string& assetPath);

    ShowState showState = ShowState::Default;
    std::string spriteAtlasName = {};
    std::string spriteName = {};
};

inline const MoveButtonSpriteData MoveButtonSpriteData::DEFAULT{};
inline const MoveButtonSpriteData MoveButtonSpriteData::HIDE{ShowState::Hide};

/// Each kind of route derives from it, and decides what the go button does.
class MoveButtonViewData : public ComponentItemData {
public:
    std::string_view prefix() const override { return "MoveButton"; }
    virtual void Invoke() {}
    /// For a click on the button while it isn't interactable.
    virtual void InvokeImpossible() {}

    MoveButtonSpriteData background;
    MoveButtonSpriteData backgroundColor;
    MoveButtonSpriteData bullet;
    std::string topDescription; ///< A text's key, as the title; empty for no such line.
    std::string title;
    bool showGoButton = false;
    bool interactable = false;
    bool isNew = false;
    std::int32_t stageID = 0; ///< Of the stage that it leads to; 0 for another place.
};

class MoveButton : public SetToAllComponentItemDataComponentsWithType<MoveButtonViewData> {
    ENGINE_CLASS(MoveButton, SetToAllComponentItemDataComponentsWithType<MoveButtonViewData>)

public:
    using SpriteData = MoveButtonSpriteData;
    using ViewData = MoveButtonViewData;

    void Set(const ComponentItemDataRef& data) override;

    // False for a piece that the template hasn't got.

    bool SetBackgroundImage(const SpriteData& sprite) { return SetImage(m_BackgroundImage, sprite); }
    bool SetBackgroundColorImage(const SpriteData& sprite) { return SetImage(m_BackgroundColorImage, sprite); }
    bool SetBullet(const SpriteData& sprite) { return SetImage(m_BulletImage, sprite); }
    bool SetTopDescription(const std::string& key);
    bool SetTitle(const std::string& key);
    bool SetGoButton(bool shown, bool interactable);
    bool SetIsNew(bool isNew);
    bool SetStage(std::int32_t stageID);

    void OnClickImpossible();

protected:
    using Base::Set;

private:
    static bool SetImage(const engine::Ref<LoadSpriteInSpriteAtlasImage>& image, const SpriteData& sprite);

    engine::Ref<LoadSpriteInSpriteAtlasImage> m_BackgroundImage;
    engine::Ref<LoadSpriteInSpriteAtlasImage> m_BackgroundColorImage;
    engine::Ref<LoadSpriteInSpriteAtlasImage> m_BulletImage;
    engine::Ref<LocalizeText> m_TopDescriptionText;
    engine::Ref<LocalizeText> m_TitleText;
    engine::Ref<NewMarkPrefabParts> m_NewMarkPrefabParts;
    engine::Ref<InteractableOrNotButton> m_GoButton;
    engine::Ref<SetToAllStageComponents> m_Stage;
};

class MoveButtons : public GridList<MoveButtonViewData> {
    ENGINE_CLASS(MoveButtons, GridList<MoveButtonViewData>)
};

} // namespace game
