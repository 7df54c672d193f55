#include "engine/objects/Engine.h"
#include "engine/base/Log.h"
#include "engine/objects/Clock.h"
#include "engine/objects/ObjectStore.h"
#include "engine/objects/RoutineState.h"
#include "engine/platform/Heap.h"
#include "engine/platform/Http.h"
#include "engine/platform/MainThreadQueue.h"
#include "engine/platform/Settings.h"
#include "engine/platform/ThreadPool.h"

#include <array>
#include <chrono>
#include <deque>
#include <thread>

namespace engine {

namespace {

using SteadyClock = std::chrono::steady_clock;

/// A frame that took longer counts as this long for game time, so that a stall doesn't become a leap.
constexpr double LongestGameStep = 1.0 / 3.0;

struct Times {
    SteadyClock::time_point start = SteadyClock::now();
    double now = 0.0;
    double unscaledNow = 0.0;
    double delta = 0.0;
    double unscaledDelta = 0.0;
    double towardsFixedStep = 0.0;
    float scale = 1.0f;
    float fixedStep = 0.02f;
    int64_t frame = 0;
};

struct State {
    Times times;
    std::array<std::deque<std::function<void()>>, 5> calls; // by FramePoint; a call may add others
    std::function<bool()> quitRequestHandler;
    int targetFrameRate = 60;
    bool hasFocus = true;
    bool quitting = false;
    bool running = false;
};

State g_state;

void CallAll(FramePoint point) {
    const std::deque<std::function<void()>>& calls = g_state.calls[static_cast<size_t>(point)];
    for (size_t index = 0; index < calls.size(); ++index) {
        try {
            calls[index]();
        } catch (...) {
            Log::CurrentException("a part of the frame");
        }
    }
}

void AdvanceClocks(double seconds) {
    Times& times = g_state.times;
    ++times.frame;
    times.unscaledDelta = seconds;
    times.unscaledNow += seconds;
    times.delta = std::min(seconds, LongestGameStep) * times.scale;
    times.now += times.delta;
}

void RunFixedSteps() {
    Times& times = g_state.times;
    if (times.fixedStep <= 0.0f) return;
    times.towardsFixedStep += times.delta;
    while (times.towardsFixedStep >= times.fixedStep) {
        times.towardsFixedStep -= times.fixedStep;
        StepLists::Get().RunFixed();
        RoutineQueue::RunFixedStep();
    }
}

} // namespace

Engine::Engine() {
    g_state = State();
    g_state.running = true;
    Log::SetMainThread();
}

Engine::~Engine() {
    ObjectStore::TellAll([](Component& component) { component.OnQuit(); }, "OnQuit");
    g_state.running = false;
    RoutineQueue::StopAll();
    ObjectStore::DestroyAll();
    RoutineQueue::StopAll(); // those that the last steps have started
    ObjectStore::FreeDestroyed();
    Settings::Flush(); // destruction steps write settings too
    Http::Stop();
    ThreadPool::Stop();
    MainThreadQueue::Clear();
    Log::DeliverPending();
    g_state.calls = {};
}

void Engine::RunFrame(double seconds) {
    StepLists& steps = StepLists::Get();
    AdvanceClocks(seconds);
    steps.BeginFrame();

    CallAll(FramePoint::Input);
    Log::DeliverPending();
    while (ThreadPool::frameWaitsForJobs && ThreadPool::IsBusy())
        std::this_thread::yield();
    MainThreadQueue::Drain();
    Http::Poll();

    RunFixedSteps();
    steps.RunFirstFrames();
    steps.RunFrame();
    RoutineQueue::RunDue();
    steps.RunFirstFrames();
    CallAll(FramePoint::Animation);
    steps.RunLateFrame();

    ObjectStore::RunPutOffDestruction();
    CallAll(FramePoint::Layout);
    CallAll(FramePoint::Drawing);

    RoutineQueue::RunEndOfFrame();
    CallAll(FramePoint::FrameEnd);
    ObjectStore::RunPutOffDestruction();
    ObjectStore::RunSceneLoads();
    ObjectStore::FreeDestroyed();
    Settings::Update(seconds);
}

void Engine::RunFrames(int count, double seconds) {
    for (int frame = 0; frame < count; ++frame)
        RunFrame(seconds);
}

void Engine::Run() {
    SteadyClock::time_point last = SteadyClock::now();
    while (!g_state.quitting) {
        const SteadyClock::time_point begin = SteadyClock::now();
        RunFrame(std::chrono::duration<double>(begin - last).count());
        last = begin;
        if (g_state.targetFrameRate > 0)
            std::this_thread::sleep_until(begin + std::chrono::duration_cast<SteadyClock::duration>(
                                                      std::chrono::duration<double>(1.0 / g_state.targetFrameRate)));
    }
}

void Engine::Join(FramePoint point, std::function<void()> call) {
    g_state.calls[static_cast<size_t>(point)].push_back(std::move(call));
}

void Engine::Quit() {
    if (g_state.quitting) return;
    const std::function<bool()> handler = g_state.quitRequestHandler; // it may set another one
    if (handler && !handler()) return;
    g_state.quitting = true;
}

bool Engine::IsQuitting() {
    return g_state.quitting;
}

bool Engine::IsRunning() {
    return g_state.running;
}

void Engine::SetQuitRequestHandler(std::function<bool()> handler) {
    g_state.quitRequestHandler = std::move(handler);
}

int Engine::TargetFrameRate() {
    return g_state.targetFrameRate;
}

void Engine::SetTargetFrameRate(int framesPerSecond) {
    g_state.targetFrameRate = framesPerSecond;
}

void Engine::SetFocus(bool gained) {
    g_state.hasFocus = gained;
    ObjectStore::TellAll([gained](Component& component) { component.OnFocus(gained); }, "OnFocus");
}

void Engine::SetPaused(bool paused) {
    ObjectStore::TellAll([paused](Component& component) { component.OnPause(paused); }, "OnPause");
    if (!paused) return;
    // The system may end a client that was put aside without a word, and those with much memory first.
    Settings::Flush();
    GiveBackFreeMemory();
}

bool Engine::HasFocus() {
    return g_state.hasFocus;
}

// Clock.h

float Clock::Delta() {
    return static_cast<float>(g_state.times.delta);
}

float Clock::UnscaledDelta() {
    return static_cast<float>(g_state.times.unscaledDelta);
}

double Clock::Now() {
    return g_state.times.now;
}

double Clock::UnscaledNow() {
    return g_state.times.unscaledNow;
}

double Clock::RealSinceStart() {
    return std::chrono::duration<double>(SteadyClock::now() - g_state.times.start).count();
}

float Clock::TimeScale() {
    return g_state.times.scale;
}

void Clock::SetTimeScale(float scale) {
    g_state.times.scale = scale > 0.0f ? scale : 0.0f; // not-a-number stands still too
}

float Clock::FixedStep() {
    return g_state.times.fixedStep;
}

void Clock::SetFixedStep(float seconds) {
    g_state.times.fixedStep = seconds > 0.0f ? seconds : 0.0f;
}

int64_t Clock::Frame() {
    return g_state.times.frame;
}

} // namespace engine
