#include "ui/framework/notices/MessageBoxWithIcon.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "core/scene/SceneObjects.h"
#include "engine/canvas/Label.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

using engine::Ref;
using TableEnum::ItemType;

CLASS_TABLE(MessageBoxTitleIcon, FIELD(imageRoot), FIELD(itemRoot), FIELD(image), FIELD(item))
CLASS_TABLE(MessageBoxWithIcon, FIELD(titleIcon), FIELD(titleTextLabel))

// The icon

bool MessageBoxTitleIcon::SetItem(ItemType itemType, std::int32_t itemCode, std::int32_t itemQty) {
    SundriesFunc::SetActive(imageRoot, false);
    SundriesFunc::SetActive(itemRoot, true);
    const auto data = BaseItemData::GetRewardData(itemType, itemCode, itemQty);
    if (item) item->Set(data);
    return data->HasItem();
}

bool MessageBoxTitleIcon::SetImage(const std::string& imageAssetPath) {
    SundriesFunc::SetActive(imageRoot, true);
    SundriesFunc::SetActive(itemRoot, false);
    return image && image->LoadAndSetPortrait(imageAssetPath);
}

void MessageBoxTitleIcon::SetData(std::shared_ptr<BaseItemData> itemData) {
    if (item) item->Set(std::move(itemData));
}

// The box

void MessageBoxWithIcon::ShowWithItem(Content content, ItemType itemType, std::int32_t itemCode, std::int32_t itemQty) {
    engine::AsyncStepExecutor::Start(
        Show(std::move(content), [=](MessageBoxWithIcon& box) { box.SetTitleIconItem(itemType, itemCode, itemQty); }));
}

void MessageBoxWithIcon::ShowWithImage(Content content, std::string imageAssetPath) {
    engine::AsyncStepExecutor::Start(
        Show(std::move(content),
             [path = std::move(imageAssetPath)](MessageBoxWithIcon& box) { box.SetTitleIconImage(path); }));
}

engine::Routine MessageBoxWithIcon::Show(Content content, std::function<void(MessageBoxWithIcon&)> setIcon) {
    const Ref<MessageBoxWithIcon> box = co_await CreateUIViewAsyncOperation<MessageBoxWithIcon>::Start();
    if (!box) co_return;
    box->SetTitle(content.title).SetMessage(content.message);
    box->SetButtons(content.type, content.okButton, content.onClickOK, content.noButton, content.onClickNO);
    setIcon(*box);
    box->SetRefusal(content.isRefusal);
    box->Open();
}

void MessageBoxWithIcon::SetTitleIcon(const std::string& imageAssetPath, ItemType itemType, std::int32_t itemCode,
                                      std::int32_t itemQty) {
    imageAssetPath.empty() ? SetTitleIconItem(itemType, itemCode, itemQty) : SetTitleIconImage(imageAssetPath);
}

void MessageBoxWithIcon::SetTitleIconImage(const std::string& imageAssetPath) {
    ShowIcon(titleIcon && !imageAssetPath.empty() && titleIcon->SetImage(imageAssetPath));
}

void MessageBoxWithIcon::SetTitleIconItem(ItemType itemType, std::int32_t itemCode, std::int32_t itemQty) {
    ShowIcon(titleIcon && itemType != ItemType::None && itemCode != 0 &&
             titleIcon->SetItem(itemType, itemCode, itemQty));
}

void MessageBoxWithIcon::SetItemData(std::shared_ptr<BaseItemData> itemData) {
    if (titleIcon) titleIcon->SetData(std::move(itemData));
}

void MessageBoxWithIcon::ShowIcon(bool shows) {
    using enum engine::HorizontalAlignment;
    if (!titleIcon) return;
    SundriesFunc::SetActive(&titleIcon->Owner(), shows);
    if (titleTextLabel) titleTextLabel->SetAlignment(shows ? Left : Center, engine::VerticalAlignment::Middle);
}

} // namespace game
