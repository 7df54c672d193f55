#include "client/script/ScriptPlayer.h"

#include "client/script/ScriptVerbs.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/base/LineWords.h"
#include "engine/draw/device/Screen.h"
#include "engine/input/InputScript.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"
#include "engine/platform/Http.h"
#include "engine/platform/PeerTraffic.h"
#include "engine/platform/ThreadPool.h"

#include <thread>

namespace game {

namespace {

constexpr double HandRestSeconds = 0.55;

bool IsOutsideWorkDue() {
    engine::Http::Poll(); // transfers only move on when they are asked
    return engine::Http::ActiveCount() > 0 || engine::ThreadPool::IsBusy() || engine::PeerTraffic::IsAnswerDue();
}

} // namespace

ScriptPlayer::ScriptPlayer(engine::Engine& engine, ScriptPace pace, std::string pictureFolder)
    : m_engine(engine), m_pace(pace), m_pictureFolder(std::move(pictureFolder)) {}

void ScriptPlayer::Play(std::string_view script) {
    engine::ForEachLine(script, [this](engine::LineWords& words) {
        PlayVerb(*this, words);
        return true;
    });
}

void ScriptPlayer::Finish() const {
    for (const engine::ErrorWatch& expected : m_expectedErrors)
        if (expected.Count() == 0) throw engine::Error("no error with \"" + expected.Text() + "\" was logged");
}

void ScriptPlayer::FailAtLoggedErrors() {
    m_unexpectedErrors.emplace();
}

void ScriptPlayer::RunFrame(double seconds) {
    if (engine::Engine::IsQuitting()) throw engine::Error("the client has quit");
    const auto frameEnd = m_frameStart + std::chrono::duration<double>(seconds);
    if (m_pace == ScriptPace::RealTime) std::this_thread::sleep_until(frameEnd);
    while (std::chrono::steady_clock::now() < frameEnd && IsOutsideWorkDue())
        std::this_thread::sleep_for(std::chrono::microseconds(250));
    m_frameStart = std::chrono::steady_clock::now();
    m_engine.RunFrame(seconds);
    RaiseLoggedErrors();
    if (afterFrame) afterFrame();
}

void ScriptPlayer::RaiseLoggedErrors() {
    if (!m_unexpectedErrors) return;
    if (const std::vector<std::string> errors = m_unexpectedErrors->Take(); !errors.empty())
        throw engine::Error("an error was logged: " + errors.front());
}

void ScriptPlayer::Pass(double seconds) {
    for (long frames = std::lround(seconds / FrameSeconds); frames > 0; --frames)
        RunFrame();
}

std::string ScriptPlayer::Await(double seconds, const std::function<std::string()>& obstacle) {
    const double end = engine::Clock::UnscaledNow() + seconds;
    for (;; RunFrame())
        if (std::string found = obstacle(); found.empty() || engine::Clock::UnscaledNow() >= end) return found;
}

void ScriptPlayer::RestHand() {
    Pass(m_handRestedAt - engine::Clock::UnscaledNow());
}

void ScriptPlayer::Feed(const std::string& input) {
    engine::InputScript script(input);
    script.Play();
    while (!script.IsDone() && !engine::Engine::IsQuitting())
        RunFrame();
    m_handRestedAt = engine::Clock::UnscaledNow() + HandRestSeconds;
}

void ScriptPlayer::TakePicture(const std::string& name) const {
    if (!m_pictureFolder.empty()) WritePicture(m_pictureFolder + "/" + name + ".png");
}

void ScriptPlayer::WritePicture(const std::string& file) {
    const engine::Picture picture = engine::Screen::TakePicture();
    if (const engine::FileResult<> written = engine::Files::Write(file, picture.ToPng()); !written)
        throw engine::Error("the picture " + file + " can't be written: " + written.error().message);
}

} // namespace game
