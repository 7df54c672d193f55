/// The panels of the dressing room's screen, which its buttons and the stage's triggers show and hide.
#pragma once

#include "net/http/Listening.h"
#include "screens/avatar/UserCustomizeUI.h"

namespace game {

class InteractableOrNotButton;
class LocalizeText;

/// Has `Show` and `Hide` in the form that templates can bind.
class UserCustomizePanel : public View {
    ENGINE_CLASS(UserCustomizePanel, View)

public:
    void Show() { View::Show(); }
    void Hide() { View::Hide(); }

private:
    using View::Hide;
    using View::Show;
};

class UserCustomizeIntroPanel : public UserCustomizePanel {
    ENGINE_CLASS(UserCustomizeIntroPanel, UserCustomizePanel)
};

/// The list of parts, with the buttons for the selected one.
class UserCustomizeItemPanel : public Listening<UserCustomizePanel> {
    ENGINE_CLASS(UserCustomizeItemPanel, Listening<UserCustomizePanel>)

public:
    void SetInteractableButton(UserCustomizeUI::Item data);
    /// The undress button takes the confirm button's place for a part that is worn and may be taken off.
    void ShowUndressButton(UserCustomizeUI::Item data);
    /// For a kind of which the avatar wears nothing.
    void ShowNothingSelected();

protected:
    void OnViewCreate() override;

private:
    void OnRecvUnlockUserCharParts(const HttpResponsePacket& response);

    engine::Ref<InteractableOrNotButton> unlockButton;
    engine::Ref<InteractableOrNotButton> undressButton;
    engine::Ref<InteractableOrNotButton> confirmButton;
    std::vector<TableEnum::ItemType> undressableTypes;
    engine::BoundEvent<> onCompleteUnlockParts;

    engine::Ref<UserCustomizeUI> customizeUI;
};

/// Goes by itself.
class UserCustomizeMakeupEntryUI : public UserCustomizePanel {
    ENGINE_CLASS(UserCustomizeMakeupEntryUI, UserCustomizePanel)

protected:
    void OnViewWillAppear(bool first) override;

private:
    engine::Routine AutoHide();

    float autoHideTime = 2.0f;
};

/// Speaks to the player by name.
class UserCustomizeWearListPanel : public UserCustomizePanel {
    ENGINE_CLASS(UserCustomizeWearListPanel, UserCustomizePanel)

protected:
    void OnViewWillAppear(bool first) override;

private:
    engine::Ref<LocalizeText> txt;
};

} // namespace game
