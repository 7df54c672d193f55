/*
 * Checks how work leaves the main thread and how its outcome comes back. Jobs run on the pool's
 * threads, while posted functions and outcomes wait in a queue until the main thread drains it,
 * which the tests do by hand. Locals are captured by reference, so each test must see its work
 * finished before it returns. What pool threads write is atomic; what only drained functions touch
 * is plain.
 */
#include "engine/platform/MainThreadQueue.h"
#include "engine/platform/ThreadPool.h"
#include "tests/ExpectedErrors.h"

#include <atomic>
#include <chrono>
#include <gtest/gtest.h>
#include <stdexcept>
#include <thread>

using namespace engine;

namespace {

TEST(MainThreadQueue, DeliversInOrderAndOutlivesErrors) {
    const ExpectedErrors expected("expected by the test");
    std::string heard;
    // Joining the thread first makes sure that everything is queued, so the empty string below
    // shows that posting runs nothing.
    std::thread([&] {
        MainThreadQueue::Post([&] { heard += 'a'; });
        MainThreadQueue::Post([] { throw std::runtime_error("expected by the test"); });
        MainThreadQueue::Post([&] {
            heard += 'b';
            // What is posted during a drain waits for the next one: the first gives "abc", the
            // second adds "d".
            MainThreadQueue::Post([&] { heard += 'd'; });
        });
        MainThreadQueue::Post([&] { heard += 'c'; });
    }).join();
    EXPECT_EQ(heard, "");
    MainThreadQueue::Drain();
    EXPECT_EQ(heard, "abc");
    MainThreadQueue::Drain();
    EXPECT_EQ(heard, "abcd");
}

TEST(ThreadPool, TellsTheOutcomeOnTheMainThread) {
    const ExpectedErrors expected("expected by the test");
    constexpr int Jobs = 200;
    const auto mainThread = std::this_thread::get_id();
    std::atomic<int> ranElsewhere = 0;
    int done = 0;
    int failed = 0;
    for (int i = 0; i < Jobs; ++i) {
        ThreadPool::Run(
            [&, i] {
                ranElsewhere += std::this_thread::get_id() != mainThread;
                // True for 0, 50, 100 and 150, hence the four failures expected below.
                if (i % 50 == 0) {
                    throw std::runtime_error("expected by the test");
                }
            },
            [&](ThreadPool::Outcome outcome) {
                EXPECT_EQ(std::this_thread::get_id(), mainThread);
                ++(outcome == ThreadPool::Outcome::Done ? done : failed);
            });
    }
    // The bound turns a lost outcome into a failed test instead of an endless wait.
    for (int i = 0; i < 5000 && done + failed < Jobs; ++i) {
        MainThreadQueue::Drain();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(ranElsewhere, Jobs);
    EXPECT_EQ(done, Jobs - 4);
    EXPECT_EQ(failed, 4);
}

TEST(ThreadPool, WhatEndsBetweenTwoFramesIsToldInTheOrderOfTheCalls) {
    std::string heard;
    std::atomic<bool> isSecondDone = false;
    ThreadPool::Run(
        [&] {
            // The first job can't end before the second has run, so the pool needs at least two
            // threads here.
            while (!isSecondDone)
                std::this_thread::yield();
        },
        [&](ThreadPool::Outcome) { heard += "first "; });
    ThreadPool::Run([&] { isSecondDone = true; }, [&](ThreadPool::Outcome) { heard += "second "; });
    // Nothing is drained until both jobs have ended, so a single drain tells both outcomes, in the
    // order of the calls and not of the endings.
    while (ThreadPool::IsBusy())
        std::this_thread::yield();
    MainThreadQueue::Drain();
    EXPECT_EQ(heard, "first second ");
}

TEST(ThreadPool, StopWaitsForWhatRuns) {
    // Held as a thread_local, it is destroyed when its thread ends and so signals that the pool is
    // being stopped.
    struct Witness {
        std::atomic<bool>& isStopping;
        ~Witness() {
            isStopping = true;
            isStopping.notify_all();
        }
    };
    std::atomic<bool> isStopping = false;
    std::atomic<bool> hasWitness = false;
    std::atomic<bool> ended = false;
    std::atomic<bool> ranLate = false;
    ThreadPool::Run([&] {
        isStopping.wait(false);
        // Gives Stop the time to return too early, in which case `ended` would still be false at
        // the check.
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        // A job handed in while the pool stops must not run.
        ThreadPool::Run([&] { ranLate = true; });
        ended = true;
    });
    // Another thread, which has nothing more to do, ends as soon as the pool is being stopped.
    ThreadPool::Run([&] {
        thread_local const Witness witness{isStopping};
        hasWitness = true;
    });
    // If Stop came before the witness exists, nothing would wake the first job.
    while (!hasWitness)
        std::this_thread::yield();
    ThreadPool::Stop();
    EXPECT_TRUE(ended);
    EXPECT_FALSE(ranLate);
    MainThreadQueue::Clear();
}

} // namespace
