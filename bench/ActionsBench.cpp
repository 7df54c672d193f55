/*
 * Times how long MBActionBase takes to load a generated action file in its binary form. The XML
 * text is built, parsed and written out as binary before the clock starts, so only the loading
 * counts. Between two loads, outside the timed span, the action is freed and ActionCoreMng is
 * flushed.
 */
#include "battle/actions/ActionCoreMng.h"
#include "battle/actions/files/BinaryActions.h"
#include "battle/actions/player/MBActionBase.h"
#include "bench/Bench.h"
#include "engine/objects/Engine.h"

namespace {

/// Ten signals for each action, of the kinds that a fighter has most.
std::string FighterXml(int actionCount) {
    const std::string kinds[] = {
        R"(Name="State"><Value stateCount="2" Type="Int"/><Value state="1|4" Type="Int" Array="stateCount"/>)",
        R"(Name="Sound"><Value clipCount="1" Type="Int"/>
           <Value clipName="Sound/Swing.ogg" Type="Object" Custom="AudioClip" Array="clipCount"/>)",
        R"(Name="GameObject"><Value prefabObject="Effect/Skill/Slash.prefab" Type="Object" Custom="GameObject"/>)",
        R"(Name="HitRangeSector" SharedSignal="DamageCommon"><SharedValue damageProb="1" Type="Float"/>)",
        R"(Name="Object_DiffuseEffect"><Value fadeCurve="0,1,0,0,1,0,0,0" Type="AnimationCurve"/>)"};
    std::string text = R"(<?xml version="1.0"?><Actions>)";
    for (int action = 0; action < actionCount; ++action) {
        text += R"(<Action UsingGroup="Battle" LinkAni="Atk" NextAction="None" Length="30" BlendFrame="4"
                   NextActionFrame="0" Name="Action)" +
                std::to_string(action) + "\">";
        // The five kinds come twice in each action. The start frames run 0, 7, 4, 1, 8, 5, 2, 9,
        // 6, 3: each value once, but not in rising order.
        for (int signal = 0; signal < 10; ++signal)
            text += R"(<Signal EndFrame="20" Order="0" FixedFrameCheck="False" StartFrame=")" +
                    std::to_string(signal * 7 % 10) + "\" " + kinds[signal % 5] + "</Signal>";
        text += "</Action>";
    }
    return text + "</Actions>";
}

} // namespace

void MeasureActions() {
    using namespace game;
    engine::Classes::RegisterListed();
    // Declared before the assets and the player, so that it is destroyed after them.
    const engine::Engine engine;
    const auto xml = engine::TextAsset::Make("Fighter", FighterXml(100));
    const auto binary =
        engine::TextAsset::Make("Fighter", BinaryActions::Write(ActionScript(*ActionReader::Open(xml))));
    const auto player = engine::GameObject::Make("Fighter")->AddComponent<MBActionBase>();
    const auto release = [&] {
        player->FreeAction();
        ActionCoreMng::Instance().Flush();
    };
    const char* name = "an action file of 100 actions and 1,000 signals, binary";
    if (!bench::IsWanted(name)) return;
    // One load a run, since `release` has to come between two loads; it is called once the clock
    // has been read.
    const double seconds = bench::SecondsBetweenTidying(1, [&] { bench::Keep(player->LoadAction(binary)); }, release);
    bench::Value(name, "ms", bench::InUnit(seconds, "ms"), {.atMost = 2});
}
