/// A message box with a picture or an item beside its title. Opens at once.
///
///     MessageBoxWithIcon::ShowWithImage({.title = title, .message = message}, "UI/Icons/Gift");
#pragma once

#include "records/items/ItemData.h"
#include "tables/TableEnum.h"
#include "ui/framework/notices/MessageBox.h"

namespace engine {
class Label;
} // namespace engine

namespace game {

class LoadSpriteInSpriteAtlasImage;
class MyItemSimplePrefabParts;

/// The place beside the title.
class MessageBoxTitleIcon : public engine::Component {
    ENGINE_CLASS(MessageBoxTitleIcon, engine::Component)

public:
    // False when there is nothing to show.

    bool SetItem(TableEnum::ItemType itemType, std::int32_t itemCode, std::int32_t itemQty);
    bool SetImage(const std::string& imageAssetPath);
    void SetData(std::shared_ptr<BaseItemData> itemData);

private:
    engine::Ref<engine::GameObject> imageRoot;
    engine::Ref<engine::GameObject> itemRoot;
    engine::Ref<LoadSpriteInSpriteAtlasImage> image;
    engine::Ref<MyItemSimplePrefabParts> item;
};

class MessageBoxWithIcon : public MessageBox {
    ENGINE_CLASS(MessageBoxWithIcon, MessageBox)

public:
    struct Content {
        PopupType type = PopupType::Confirm;
        std::string title;
        std::string message;
        std::string okButton = {};
        Action onClickOK = {};
        std::string noButton = {};
        Action onClickNO = {};
        bool isRefusal = false; ///< See MessageBoxOptions.
    };
    static void ShowWithItem(Content content, TableEnum::ItemType itemType, std::int32_t itemCode,
                             std::int32_t itemQty);
    static void ShowWithImage(Content content, std::string imageAssetPath);

    /// The image, or without a path the item.
    void SetTitleIcon(const std::string& imageAssetPath, TableEnum::ItemType itemType, std::int32_t itemCode,
                      std::int32_t itemQty);
    void SetTitleIconImage(const std::string& imageAssetPath);
    void SetTitleIconItem(TableEnum::ItemType itemType, std::int32_t itemCode, std::int32_t itemQty);
    void SetItemData(std::shared_ptr<BaseItemData> itemData);

private:
    static engine::Routine Show(Content content, std::function<void(MessageBoxWithIcon&)> setIcon);
    void ShowIcon(bool shows);

    engine::Ref<MessageBoxTitleIcon> titleIcon;
    engine::Ref<engine::Label> titleTextLabel;
};

} // namespace game
