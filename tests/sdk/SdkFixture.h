/// A running client with the SDK switched on and its session made, over the desktop's stand-ins.
#pragma once

#include "core/config/Config.h"
#include "engine/base/Log.h"
#include "engine/platform/SystemFacts.h"
#include "sdk/core/Session.h"
#include "sdk/desktop/Desktop.h"
#include "tests/SpendProcess.h"
#include "tests/client/RunningClient.h"

namespace game {

inline void PretendPlatform(std::string platform) {
    engine::SystemFacts facts = engine::SystemFacts::Current();
    facts.platform = std::move(platform);
    engine::SystemFacts::Use(std::move(facts));
}

class SdkFixture : public RunningClient {
protected:
    SdkFixture() {
        SpendProcess();
        Config::Instance().buildConfig()->SetUseZanthorS(true);
        ZanthorS::Session::CreateSession();
        m_listener = engine::Log::AddListener(engine::Log::Delivery::MainThread,
                                              [this](const engine::LogLine& line) { m_log += line.message + "\n"; });
    }
    ~SdkFixture() override { engine::Log::RemoveListener(m_listener); }

    static ZanthorS::Session& session() { return *ZanthorS::Session::GetInstance(); }
    /// To put a function in the place of one of the kit's stand-in.
    static NativeRegistry::Members& NativeKit(std::string_view kit) {
        return Desktop::Natives().Class(NativeNames::Kit(kit));
    }
    /// Sends the text as the native side sends a reply, and runs the frame in which it arrives.
    void Answer(std::string text) {
        PostEngineMessage("ZTCallbackReceiver", "Callback", std::move(text));
        m_engine.RunFrame();
    }
    bool WasLogged(std::string_view text) const { return m_log.find(text) != std::string::npos; }

    std::string m_log;

private:
    engine::Log::ListenerToken m_listener;
};

} // namespace game
