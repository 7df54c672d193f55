// The buttons and the view through which a player records the screen or streams it.

#include "core/config/Config.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "sdk/plugins/PluginsCallback.h"
#include "sdk/plugins/ScreenRecord.h"
#include "ui/components/misc/SelectObjectByEnumValue.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/views/ViewController.h"

namespace game {

OBJECT_SELECTOR(RecordStateObjSelector, RecordStateObjSelectorData, RecordState)
OBJECT_SELECTOR_TABLES(RecordStateObjSelector, RecordStateObjSelectorData)

/// Shows the recorder's state, and asks before it starts or stops a recording.
class RecordButton : public engine::Component, public ScreenRecordCallback {
    ENGINE_CLASS(RecordButton, engine::Component)

public:
    void OnClickButton();

    void OnStartRecording() override { OnStateChanged(); }
    void OnStartRecordingFailed(const std::string& error) override { OnStateChanged(); }
    void OnStopRecording() override { OnStateChanged(); }
    void OnStopRecordingFailed(const std::string& error) override { OnStateChanged(); }

protected:
    void OnCreate() override { PluginsCallback::Instance()->AddScreenRecordCallback(*this); }
    void OnEnable() override { OnStateChanged(); }
    void OnDestroy() override {
        if (PluginsCallback::IsCreated()) PluginsCallback::Instance()->RemoveScreenRecordCallback(*this);
    }

private:
    void OnStateChanged() {
        savedState = Plugins::screenRecord().GetRecordState();
        objSelector.Set(savedState);
    }

    RecordStateObjSelector objSelector;
    RecordState savedState = RecordState::Enable;
};

CLASS_TABLE(RecordButton, FIELD(objSelector), METHOD(OnClickButton))

void RecordButton::OnClickButton() {
    const std::string title = "Record";
    const RecordState state = Plugins::screenRecord().GetRecordState();
    // The recording has ended without a word from the recorder.
    if (state == RecordState::Enable && savedState == RecordState::Recording) {
        OnStateChanged();
        MessageBox::ShowSelection(title, "*저장에 실패하였습니다.");
        return;
    }
    savedState = state;
    switch (state) {
    case RecordState::Enable:
        MessageBox::ShowSelection(title, "*화면 녹화를 시작하시겠습니까?", "",
                                  Action([] { Plugins::screenRecord().StartRecording(); }));
        break;
    case RecordState::Recording:
        MessageBox::ShowSelection(title, "*화면 녹화를 종료하시겠습니까?", "",
                                  Action([] { Plugins::screenRecord().StopRecording(Recorded::Kept); }));
        break;
    case RecordState::NotSuported:
        MessageBox::Show(title, "*화면 녹화를 지원하지 않는 기기입니다.");
        break;
    case RecordState::ContentsOff:
        break;
    }
}

/// Shows the way to the streaming service, if the configuration offers it when the button is made.
class MirrativButton : public engine::Component {
    ENGINE_CLASS(MirrativButton, engine::Component)

protected:
    void OnCreate() override {
        if (button) button->SetActive(Config::Instance().useMirrativ());
    }

private:
    engine::Ref<engine::GameObject> button;
};

CLASS_TABLE(MirrativButton, FIELD(button))

/// The choice between streaming one's own game and watching others'.
class MirrativUI : public ViewControllerInMain {
    ENGINE_CLASS(MirrativUI, ViewControllerInMain)

public:
    void OnClickBroadcast() { Plugins::utility().OpenMirrativToBroadcast(); }
    void OnClickWatch() { Plugins::utility().OpenMirrativToWatch(); }
};

CLASS_TABLE(MirrativUI, METHOD(OnClickBroadcast), METHOD(OnClickWatch))

} // namespace game
