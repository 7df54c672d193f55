/// The help button of a screen. It shows its pages whether they were seen or not.
#pragma once

#include "tables/TableEnum.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace game {

class OutGameTutorialButton : public ComponentEx {
    ENGINE_CLASS(OutGameTutorialButton, ComponentEx)

public:
    void ShowTutorialPopup();
    void SetContentsID(std::int32_t id) { contentsID = id; }

    TableEnum::TutorialScene tutorialScene{};
    std::int32_t contentsID = 0;
};

class OutGameTutorialButtonPrefabParts : public PrefabPartsWithType<OutGameTutorialButton> {
    ENGINE_CLASS(OutGameTutorialButtonPrefabParts, PrefabPartsWithType<OutGameTutorialButton>)

public:
    void SetContentsID(std::int32_t id);

protected:
    bool OnCreateParts() override;

private:
    TableEnum::TutorialScene tutorialScene{};
    std::int32_t contentsID = 0;
};

} // namespace game
