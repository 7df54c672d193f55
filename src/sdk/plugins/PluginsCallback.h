/// Receives the messages of the common and the game-service plug-in, which know it by its object's name.
#pragma once

#include "core/ComponentSingleton.h"
#include "sdk/plugins/Listeners.h"

#include <functional>
#include <string>

namespace game {

class ScreenRecordCallback {
public:
    virtual void OnStartRecording() = 0;
    virtual void OnStartRecordingFailed(const std::string& error) = 0;
    virtual void OnStopRecording() = 0;
    virtual void OnStopRecordingFailed(const std::string& error) = 0;

protected:
    ~ScreenRecordCallback() = default;
};

class PluginsCallback : public engine::Component, public ComponentSingleton<PluginsCallback> {
    ENGINE_CLASS(PluginsCallback, engine::Component)

public:
    /// The name that a plug-in sends its messages to. Makes the receiver if need be.
    static std::string HostName();

    bool AddScreenRecordCallback(ScreenRecordCallback& callback) { return screenRecordCallbacks.Add(callback); }
    bool RemoveScreenRecordCallback(ScreenRecordCallback& callback) { return screenRecordCallbacks.Remove(callback); }

    /// Takes the actions of a new message box. An earlier box that has no answer yet gets "cancel" first, so that
    /// nobody waits for it for ever.
    void AwaitMessageBox(std::function<void()> onConfirm, std::function<void()> onCancel);

    // The plug-ins' messages.

    void OnMessageBoxConfirm() { AnswerMessageBox(onListenerMessageBoxConfirm); }
    void OnMessageBoxCancel() { AnswerMessageBox(onListenerMessageBoxCancel); }
    void OnDisconnectFromChannel();
    void OnDisconnectFromChannelFailed(const std::string& error) {}
    void OnStartRecording();
    void OnStartRecordingFailed(const std::string& error);
    void OnStopRecording();
    void OnStopRecordingFailed(const std::string& error);

private:
    /// Takes a copy, since the action may open the next box.
    void AnswerMessageBox(std::function<void()> action);

    std::function<void()> onListenerMessageBoxConfirm; // both stay until the next box
    std::function<void()> onListenerMessageBoxCancel;
    Listeners<ScreenRecordCallback> screenRecordCallbacks;
    bool m_awaitsMessageBox = false;
};

} // namespace game
