#include "core/VariableFrameRateControl.h"

#include "battle/flow/BattleRuleTF.h"
#include "core/config/Config.h"
#include "core/prefs/GameOption.h"
#include "engine/input/Input.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"
#include "state/Holder.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/manager/Manager.h"

namespace game {

namespace {

constexpr int LoadingFrameRate = 60;
constexpr float SlideSeconds = 2.0f;

int ChosenRate() {
    return GameOption::GetOffsetFrameRate(GameOption::Instance().frameRate());
}

/// Whether the player needs smooth motion, touched or not.
bool IsHeldInScene(std::string_view scene) {
    if (scene == "TitleScene") return true;
    if (scene == "GachaScene") return static_cast<bool>(SundriesFunc::FindUIView("GachaDirectingUI"));
    if (scene != "BattleScene") return false;
    const engine::Ref<BattleRuleTF> battle = FindHolder<BattleRuleTF>();
    return !battle || !battle->completeBattle();
}

void SetFrameRate(int frameRate) {
    if (engine::Engine::TargetFrameRate() != frameRate) engine::Engine::SetTargetFrameRate(frameRate);
}

} // namespace

ENUM_TABLE(MinimumFrameRate, MEMBER(Original), MEMBER(Low), MEMBER(Mid))
CLASS_TABLE(VariableFrameRateControl, FIELD(minimumFrameRate), FIELD(maintenanceDelta))

void VariableFrameRateControl::OnFrame() {
    ComponentEx::OnFrame();
    const bool isLoading = UI::Manager::doSceneLoading();
    if (isLoading || IsHeldInScene(UI::Manager::curSceneName())) {
        SetFrameRate(isLoading ? LoadingFrameRate : ChosenRate());
        m_lastActiveTime = engine::Clock::UnscaledNow();
    } else if (!Config::Instance().useVariableFrameRate()) {
        SetFrameRate(ChosenRate());
    } else {
        CheckChangeFrameRate();
        UpdateInput();
        UpdateFrameRate();
    }
}

void VariableFrameRateControl::OnFocus(bool gained) {
    if (!gained) return;
    m_lastActiveTime = engine::Clock::UnscaledNow();
    ChangeVariableFrameView(MinimumFrameRate::Original);
}

void VariableFrameRateControl::CheckChangeFrameRate() {
    const int chosenRate = ChosenRate();
    if (chosenRate == m_lastChosenRate) return;
    ChangeVariableFrameView(MinimumFrameRate::Original, Change::Always);
    m_lastChosenRate = chosenRate;
}

void VariableFrameRateControl::UpdateInput() {
    const double now = engine::Clock::UnscaledNow();
    if (!engine::Input::Touches().empty()) {
        m_lastActiveTime = now;
        ChangeVariableFrameView(MinimumFrameRate::Original);
    } else if (now - m_lastActiveTime > maintenanceDelta) {
        ChangeVariableFrameView(minimumFrameRate);
    }
}

void VariableFrameRateControl::UpdateFrameRate() {
    SetFrameRate(static_cast<int>(m_frameRate.Update()));
}

void VariableFrameRateControl::ChangeVariableFrameView(MinimumFrameRate level, Change change) {
    if (change == Change::IfOther && level == m_level) return;
    m_level = level;
    const int chosenRate = ChosenRate();
    if (level == MinimumFrameRate::Original) {
        SetFrameRate(chosenRate);
        const auto rate = static_cast<float>(chosenRate);
        m_frameRate.Reset(rate, rate, 0.0f, VariationType::Decrease, true);
        return;
    }
    const float part = level == MinimumFrameRate::Mid ? 0.6666f : 0.3333f;
    const int lowered = static_cast<int>(static_cast<float>(chosenRate) * part);
    m_frameRate.Reset(static_cast<float>(engine::Engine::TargetFrameRate()), static_cast<float>(lowered), SlideSeconds,
                      VariationType::Decrease, true);
}

} // namespace game
