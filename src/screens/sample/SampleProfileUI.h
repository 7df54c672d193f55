/// The sample's profile, until the game's own is built: a screen put together from the shared frame, tabs and popups.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class IconAndPrice;
class NewMarkPrefabParts;
class SetToAllItemComponents;
class SetToAllUserInfoComponents;
class UserAvatarModelPrefabParts;
struct THPartsTable;

class SampleProfileUI : public ViewControllerInMain {
    ENGINE_CLASS(SampleProfileUI, ViewControllerInMain)

public:
    /// Tells what keeps the medal on the profile from being sold.
    void ShowMedalLocks();

protected:
    void OnViewWillAppear(bool first) override;
    /// A popup over it may change the name.
    void OnFrame() override { ShowPlayer(); }

private:
    void ShowPlayer();

    engine::Ref<SetToAllUserInfoComponents> player;
    engine::Ref<UserAvatarModelPrefabParts> avatar;
};

/// Something for the avatar to wear, with its price.
class SampleWare : public engine::Component {
    ENGINE_CLASS(SampleWare, engine::Component)

public:
    void OnClickInfo();
    void OnClickBuy();

protected:
    void OnEnable() override { Refresh(); }

private:
    const THPartsTable* Row() const;
    void Refresh();
    void Unlock();

    std::int32_t itemGroup = 0; // has a part for each body
    engine::Ref<SetToAllItemComponents> item;
    engine::Ref<IconAndPrice> price;
    engine::Ref<engine::GameObject> buyButton;
    engine::Ref<engine::GameObject> owned;
    engine::Ref<NewMarkPrefabParts> newMark;
};

} // namespace game
