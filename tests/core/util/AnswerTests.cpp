#include "core/util/Answer.h"

#include "engine/objects/Engine.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using Question = std::shared_ptr<Answer<std::string>>;
using Callback = std::function<void(std::string)>;

TEST(Answers, AWaitEndsWithItsAnswerOrWhenNobodyIsLeftToGiveOne) {
    engine::Engine engine;
    struct Case {
        const char* name;
        std::function<void(Callback& yes, Callback& told)> deed;
        const char* heard;
    };
    const Case cases[] = {
        {"a fixed answer", [](Callback& yes, Callback&) { yes("whatever"); }, "yes"},
        {"what is told", [](Callback&, Callback& told) { told("perhaps"); }, "perhaps"},
        {"one of two dropped", [](Callback& yes, Callback&) { yes = nullptr; }, "waits"},
        {"both dropped", [](Callback& yes, Callback& told) { yes = told = nullptr; }, "nobody"},
    };
    for (const Case& each : cases) {
        std::string heard = "waits";
        const auto ask = [&heard](Question question) -> engine::Routine {
            heard = (co_await question).value_or("nobody");
        };
        const Question question = Answer<std::string>::Make();
        Callback yes = question->Is("yes");
        Callback told = question->Receiver();
        engine::RoutineHandle asking = engine::AsyncStepExecutor::Start(ask(question));
        engine.RunFrame();
        EXPECT_EQ(heard, "waits") << each.name;
        each.deed(yes, told);
        engine.RunFrame();
        EXPECT_EQ(heard, each.heard) << each.name;
        asking.Stop();
    }
}

} // namespace
} // namespace game
