#include "sdk/plugins/PluginsCallback.h"

#include "core/CustomEventManager.h"

namespace game {

CLASS_TABLE(PluginsCallback, METHOD(OnMessageBoxConfirm), METHOD(OnMessageBoxCancel), METHOD(OnDisconnectFromChannel),
            METHOD(OnDisconnectFromChannelFailed), METHOD(OnStartRecording), METHOD(OnStartRecordingFailed),
            METHOD(OnStopRecording), METHOD(OnStopRecordingFailed))

std::string PluginsCallback::HostName() {
    const engine::Ref<PluginsCallback> receiver = Instance();
    return receiver ? receiver->Name() : TypeName<PluginsCallback>();
}

void PluginsCallback::AwaitMessageBox(std::function<void()> onConfirm, std::function<void()> onCancel) {
    if (m_awaitsMessageBox) OnMessageBoxCancel();
    onListenerMessageBoxConfirm = std::move(onConfirm);
    onListenerMessageBoxCancel = std::move(onCancel);
    m_awaitsMessageBox = true;
}

void PluginsCallback::AnswerMessageBox(std::function<void()> action) {
    m_awaitsMessageBox = false;
    if (action) action();
}

void PluginsCallback::OnDisconnectFromChannel() {
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::RefreshChannelDisconnected);
}

void PluginsCallback::OnStartRecording() {
    screenRecordCallbacks.Tell(&ScreenRecordCallback::OnStartRecording);
}

void PluginsCallback::OnStartRecordingFailed(const std::string& error) {
    screenRecordCallbacks.Tell(&ScreenRecordCallback::OnStartRecordingFailed, error);
}

void PluginsCallback::OnStopRecording() {
    screenRecordCallbacks.Tell(&ScreenRecordCallback::OnStopRecording);
}

void PluginsCallback::OnStopRecordingFailed(const std::string& error) {
    screenRecordCallbacks.Tell(&ScreenRecordCallback::OnStopRecordingFailed, error);
}

} // namespace game
