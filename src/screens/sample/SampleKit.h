/// What the sample tries the kit out with: the player's medals and items, a button for
/// each kind of notice, and a scene to go to and come back from.
#pragma once

#include "records/MedalData.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class LoadSpriteInSpriteAtlasImage;
class LocalizeText;

/// Its key is that of the character table.
class SampleMedalData : public ComponentItemData {
    ENGINE_RECORD(SampleMedalData)

public:
    explicit SampleMedalData(std::int32_t characterID = 0) { key = characterID; }
    std::string_view prefix() const override { return "SampleMedal"; }
};

/// Opens the popup of what the player has touched in a list.
class SampleInventory : public engine::Component {
    ENGINE_CLASS(SampleInventory, engine::Component)

public:
    void ShowMedal(std::shared_ptr<MedalData> medal);
    void ShowItem(std::shared_ptr<MyItemData> item);
};

/// A medal's picture and texts.
class SampleMedal : public SetToAllComponentItemDataComponentsWithType<SampleMedalData> {
    ENGINE_CLASS(SampleMedal, SetToAllComponentItemDataComponentsWithType<SampleMedalData>)

public:
    using SetToAllComponentItemDataComponents::Set;

protected:
    bool Set() override;

private:
    engine::Ref<LoadSpriteInSpriteAtlasImage> picture;
    engine::Ref<LocalizeText> nameText;
    engine::Ref<LocalizeText> rankText;
    engine::Ref<LocalizeText> descriptionText;
};

/// "SampleMedalUI?medal=1002"
class SampleMedalUI : public ViewControllerInModal {
    ENGINE_CLASS(SampleMedalUI, ViewControllerInModal)

public:
    void SetParameters(const ViewParameters& parameters) override;

private:
    engine::Ref<SampleMedal> medal;
};

/// Notices that take more than a component of the template.
class SampleNotices : public engine::Component {
    ENGINE_CLASS(SampleNotices, engine::Component)

public:
    void ShowMessageBox();
    /// As if another player had found something.
    void ShowToast();
};

/// The back key leads to the lobby as it was left.
class SampleMeadowUI : public ViewControllerInMain {
    ENGINE_CLASS(SampleMeadowUI, ViewControllerInMain)

public:
    void OnViewWillAppear(bool first) override;
    void OnBackPressed(bool pressed) override;
};

} // namespace game
