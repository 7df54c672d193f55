#include "screens/battle/QuestDropItemUI.h"

#include "assets/loader/AssetLoads.h"
#include "engine/canvas/Image.h"
#include "engine/draw/scene/Camera.h"
#include "screens/battle/Hud.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {

using engine::Ref;

CLASS_TABLE(QuestDropItemUI, NEEDED_FIELD(image), FIELD(offset), FIELD(waitCloseSeconds))

engine::Routine QuestDropItemUI::Show(std::string assetName, Ref<engine::GameObject> owner) {
    const auto sprite =
        co_await LoadAssetAsyncOperation<engine::Sprite>::Start(SundriesFunc::GetAssetPath(assetName, ".png"));
    const Ref<QuestDropItemUI> view =
        co_await CreateUIViewAsyncOperation<QuestDropItemUI>::Start({}, LoadingManager::Object::None);
    if (!view) co_return;
    if (!owner) co_return view->Destroy();
    view->SetSprite(sprite);
    view->Open();
    view->PlaceOver(owner->Position());
}

void QuestDropItemUI::SetSprite(const Ref<engine::Sprite>& sprite) {
    if (sprite) image->SetSprite(sprite); // else the template's picture stands for the item
}

void QuestDropItemUI::PlaceOver(const engine::Vector3& position) {
    if (const Ref<engine::Camera> camera = engine::Camera::Main())
        Owner().SetPosition(Hud::OnCanvas(*camera, position));
    Owner().SetLocalPosition(Owner().LocalPosition() + offset);
}

void QuestDropItemUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    StartRoutine(CloseInTime());
}

engine::Routine QuestDropItemUI::CloseInTime() {
    co_await engine::WaitSeconds(waitCloseSeconds);
    Close();
}

} // namespace game
