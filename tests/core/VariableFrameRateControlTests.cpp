#include "core/VariableFrameRateControl.h"
#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "core/prefs/GameOption.h"
#include "engine/input/Input.h"
#include "engine/input/InputScript.h"
#include "tests/core/ClientFixture.h"

using namespace game;
using engine::Engine;

namespace {

class VariableFrameRateControlTest : public ClientFixture {
protected:
    VariableFrameRateControlTest() {
        engine::Input::Join(*m_engine);
        GameOption::Instance().SetFrameRate(FrameRateEnum::Mid);
        engine::GameObject::Make("Lobby")->AddComponent<VariableFrameRateControl>();
    }
};

TEST_F(VariableFrameRateControlTest, SinksWhileNobodyTouchesTheScreen) {
    RunFrame(10);
    EXPECT_EQ(Engine::TargetFrameRate(), 30);
    RunFrame(0.01);
    RunFrame(1);
    EXPECT_GT(Engine::TargetFrameRate(), 9);
    EXPECT_LT(Engine::TargetFrameRate(), 30);
    RunFrame(2);
    EXPECT_EQ(Engine::TargetFrameRate(), 9);

    engine::InputScript script("touch 10 10");
    script.Play();
    RunFrame();
    EXPECT_EQ(Engine::TargetFrameRate(), 30);

    for (int frame = 0; frame < 4; ++frame)
        RunFrame(10);
    EXPECT_EQ(Engine::TargetFrameRate(), 9);
    GameOption::Instance().SetFrameRate(FrameRateEnum::High);
    RunFrame();
    EXPECT_GE(Engine::TargetFrameRate(), 44); // and sinks again

    for (int frame = 0; frame < 4; ++frame)
        RunFrame(10);
    Engine::SetFocus(true);
    EXPECT_EQ(Engine::TargetFrameRate(), 45);
}

TEST_F(VariableFrameRateControlTest, StaysWhereTheConfigurationSaysSo) {
    Config::Instance().SetCdnConfig(std::make_shared<CDNConfig>());
    for (int frame = 0; frame < 4; ++frame)
        RunFrame(10);
    EXPECT_EQ(Engine::TargetFrameRate(), 30);
}

} // namespace
