#include "devtools/TestClientIDForm.h"

#include "engine/canvas/widgets/InputField.h"
#include "engine/input/Input.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(TestClientIDForm, NEEDED_FIELD(clientIDInputField), METHOD(OnClickSetClientID))

const std::string& TestClientIDForm::clientID() const {
    return clientIDInputField->Text();
}

void TestClientIDForm::SetClientID(const std::string& id) {
    clientIDInputField->SetText(id);
}

void TestClientIDForm::OnViewCreate() {
    ViewControllerInMain::OnViewCreate();
    m_allowEnter = false;
    SetClientID(Plugins::zanthorS().clientID());
}

void TestClientIDForm::OnViewWillAppear(bool first) {
    ViewControllerInMain::OnViewWillAppear(first);
    if (const auto loading = UI::Manager::loadingManager()) loading->AddInvisibleLoadingIndicator(Class().name);
}

void TestClientIDForm::OnViewDidDisappear(bool last) {
    if (const auto loading = UI::Manager::loadingManager()) loading->RemoveInvisibleLoadingIndicator(Class().name);
    ViewControllerInMain::OnViewDidDisappear(last);
}

void TestClientIDForm::OnFrame() {
    ViewControllerInMain::OnFrame();
    // A key that is still held from before doesn't submit in the form's first frame.
    const bool submits = m_allowEnter && !clientID().empty() && engine::Input::IsHeld(engine::Key::Return);
    m_allowEnter = !submits;
    if (submits) OnClickSetClientID();
}

void TestClientIDForm::OnClickSetClientID() {
    if (clientID().empty() || !IsShowingOrShown()) return;
    Plugins::zanthorS().SetClientID(clientID());
    Close();
}

} // namespace game
