/// The icon that pops up where a mob has dropped something for a quest.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace game {

class QuestDropItemUI : public ViewControllerInGame {
    ENGINE_CLASS(QuestDropItemUI, ViewControllerInGame)

public:
    using ViewControllerInGame::Show;
    /// The one who dropped it runs this.
    static engine::Routine Show(std::string assetName, engine::Ref<engine::GameObject> owner);
    void SetSprite(const engine::Ref<engine::Sprite>& sprite);

protected:
    void OnViewDidAppear(bool first) override;

private:
    void PlaceOver(const engine::Vector3& position);
    engine::Routine CloseInTime();

    engine::Ref<engine::Image> image;
    engine::Vector3 offset;
    float waitCloseSeconds = 3.0f;
};

} // namespace game
