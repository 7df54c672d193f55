/*
 * Measures loading a generated file of 1,000 triggers, and handing events to them once loaded. The
 * script gives each trigger a number as its event, so an event can be chosen that none of them
 * accepts. The host component is shared by the figures, and events reach it through a static call.
 */
#include "bench/Bench.h"
#include "engine/base/NumberFormat.h"
#include "engine/objects/Engine.h"
#include "triggers/engine/files/TriggerFileConverter.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

namespace {

/// Each trigger has an event with a number of its own, a condition and two actions.
std::string StageScript(int triggerCount) {
    std::string text =
        R"(<TriggerSystem Group="Stage"><CustomValue Name="wave" Type="UserValue.Integer" Default="0"/>)";
    // The number goes into the variable, the event and the condition alike: trigger 5 listens for
    // CV2V_5, which is 5, and its condition is wave < 5.
    for (int trigger = 0; trigger < triggerCount; ++trigger)
        text += engine::Format(R"(
            <CustomValue Name="CV2V_{0}" Type="UserValue.Integer" Default="{0}"/>
            <Trigger Name="Wave {0}" Repeat="True">
              <Event Type="OnRecvEvent" EventID="CustomValue.Integer:CV2V_{0}"/>
              <Condition Type="OperatorCustomValueInteger" Value1="CustomValue.Integer:wave"
                         Value2="CustomValue.Integer:CV2V_{0}" Operator="SystemValue.Operator:LessThan"/>
              <Action Type="Delay" Delay="UserValue.Float:1.5"/>
              <Action Type="SendEvent" EventID="CustomValue.Integer:CV2V_0"/>
            </Trigger>)",
                               trigger);
    return text + "</TriggerSystem>";
}

} // namespace

void MeasureTriggers() {
    using namespace game;
    using EventType = TriggerEvent::EventType;
    engine::Classes::RegisterListed();
    const engine::Engine engine;
    const engine::Ref<QZTriggerSystem> host = engine::GameObject::Make("Stage")->AddComponent<QZTriggerSystem>();
    const auto xml = engine::TextAsset::Make("Waves", StageScript(1000));
    // Converted once here, so the first figure loads without reading XML and can be compared with
    // the second.
    const auto asset = TriggerFileConverter::ToAsset("Waves", xml->Bytes());

    bench::Figure("a file of 1,000 triggers, from a saved asset", "ms",
                  [&] { bench::Keep(host->triggerSystem->Load(asset)); });
    bench::Figure("a file of 1,000 triggers, from XML", "ms", [&] { bench::Keep(host->Load(xml)); }, {.atMost = 20});

    // Loaded once more outside a figure, so that the events below find the triggers whatever ran
    // before.
    host->Load(xml);
    // The script has triggers for OnRecvEvent alone, so this type has no listener.
    bench::Figure("an event that no trigger listens to", "ns",
                  [] { QZTriggerSystem::OnEvent(EventType::OnHitUnit, {7}); }, {.atMost = 30});
    // The triggers wait for 0 to 999, so -1 is turned down 1,000 times, and the figure is the cost
    // of one refusal.
    bench::Figure("an event that a trigger hears and turns down", "ns",
                  [] { QZTriggerSystem::OnEvent(EventType::OnRecvEvent, {-1}); }, {.per = 1000});
}
