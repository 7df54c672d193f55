/// Where a client without the platform SDK asks for the player id that it logs in with.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace engine {
class InputField;
}

namespace game {

class TestClientIDForm : public ViewControllerInMain {
    ENGINE_CLASS(TestClientIDForm, ViewControllerInMain)

public:
    const std::string& clientID() const;
    void SetClientID(const std::string& id);

    /// Keeps the id and closes the form, unless nothing is typed.
    void OnClickSetClientID();
    void OnBackPressed(bool pressed) override {}

protected:
    void OnViewCreate() override;
    void OnViewWillAppear(bool first) override;
    void OnViewDidDisappear(bool last) override;
    void OnFrame() override;

private:
    engine::Ref<engine::InputField> clientIDInputField;

    bool m_allowEnter = false;
};

} // namespace game
