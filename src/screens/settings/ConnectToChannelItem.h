/// The button of one sign-in channel, which connects it to the player id or disconnects it.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "engine/objects/GameObject.h"

namespace game {

class LocalizeUIText;

class ConnectToChannelItem : public engine::Component {
    ENGINE_CLASS(ConnectToChannelItem, engine::Component)

public:
    void Set(int channelCode);
    /// Finds out whether the channel is connected, and shows it.
    virtual void SetConnected() { SetConnected(IsConnected()); }
    void SetConnected(bool isConnected);
    virtual bool IsConnected() const;
    void SetActive(bool active) { Owner().SetActive(active); }

    int channelCode() const { return m_channelCode; }
    /// What it shows.
    bool isConnected() const { return m_isConnected; }

    // For the template.
    void OnClickConnectToChannel() { onClickConnectToChannel.Call(this); }
    void OnClickDisconnectFromChannel() { onClickDisconnectFromChannel.Call(this); }

private:
    engine::Ref<engine::GameObject> m_Disconnected;
    engine::Ref<engine::GameObject> m_Connected;
    engine::Ref<LocalizeUIText> m_DisconnectedText;
    engine::Ref<LocalizeUIText> m_ConnectedText;
    std::string m_FontNameForApple = "Content_Apple";
    engine::BoundEvent<engine::Ref<ConnectToChannelItem>> onClickConnectToChannel;
    engine::BoundEvent<engine::Ref<ConnectToChannelItem>> onClickDisconnectFromChannel;

    int m_channelCode = 0;
    bool m_isConnected = false;
};

// These two channels count as connected only while the device is signed in to the very account that is bound.

class ConnectToChannelItemGameCenter : public ConnectToChannelItem {
    ENGINE_CLASS(ConnectToChannelItemGameCenter, ConnectToChannelItem)

public:
    bool IsConnected() const override;
};

class ConnectToChannelItemGoogle : public ConnectToChannelItem {
    ENGINE_CLASS(ConnectToChannelItemGoogle, ConnectToChannelItem)

public:
    using ConnectToChannelItem::SetConnected;
    void SetConnected() override;

protected:
    void OnCreate() override;
    void OnDestroy() override { m_setConnectedAsync.Stop(); }

private:
    engine::Routine SetConnectedAsync();

    engine::Ref<engine::GameObject> m_BlockCover; // keeps touches off while the device is asked

    engine::RoutineHandle m_setConnectedAsync;
};

/// Shows the sign of one channel, or none.
class ChannelIcon : public engine::Component {
    ENGINE_CLASS(ChannelIcon, engine::Component)

public:
    void Set(int channelCode);

protected:
    void OnCreate() override { Set(0); }

private:
    engine::Ref<engine::GameObject> m_FacebookIcon;
    engine::Ref<engine::GameObject> m_TwitterIcon;
    engine::Ref<engine::GameObject> m_GoogleIcon;
    engine::Ref<engine::GameObject> m_GameCenterIcon;
};

/// Asks the device for its account on that channel. `googleID` stays empty when there is none, or the question fails.
engine::Routine RequestGoogleID(std::string& googleID);

} // namespace game
