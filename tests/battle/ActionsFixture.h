/// Action files written in a few words, and players for them.
#pragma once

#include "battle/actions/ActionCoreMng.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actions/signals/Signals.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/objects/Layers.h"
#include "tests/ExpectedErrors.h"
#include "tests/assets/ServeBundle.h"
#include "tests/core/ClientFixture.h"

namespace game {

// One action in short form. "None" as the next action lets it simply end; nextFrame is the frame
// at which the next action is entered.
struct ActionText {
    std::string name;
    int length = 20;
    std::string signals = {};
    std::string next = "None";
    int nextFrame = 0;
    std::string group = "Common";
    std::string clip = "None";
};

// Values are put in as they are, without escaping, so quotes and angle brackets in them must
// already fit the XML.
inline std::string SignalXml(const std::string& kind, int start, int end, const std::string& attributes = "",
                             const std::string& values = "") {
    // The attribute is written here only when the caller does not give it, because XML forbids the
    // same attribute twice in one element.
    const std::string fixed = attributes.find("Fixed") == std::string::npos ? " FixedFrameCheck='False' " : " ";
    return "<Signal Name='" + kind + "' StartFrame='" + std::to_string(start) + "' EndFrame='" + std::to_string(end) +
           "' Order='0'" + fixed + attributes + ">" + values + "</Signal>";
}

// Preloads come before the actions. The blend is always 4 frames, and a length of -1 is passed
// through for the loader to settle.
inline std::string ActionsXml(const std::vector<ActionText>& actions, const std::string& preloads = "") {
    std::string text = "<?xml version='1.0'?><Actions>" + preloads;
    for (const ActionText& action : actions)
        text += "<Action UsingGroup='" + action.group + "' Name='" + action.name + "' LinkAni='" + action.clip +
                "' NextAction='" + action.next + "' Length='" + std::to_string(action.length) +
                "' BlendFrame='4' NextActionFrame='" + std::to_string(action.nextFrame) + "'>" + action.signals +
                "</Action>";
    return text + "</Actions>";
}

class ActionsFixture : public ClientFixture {
protected:
    ActionsFixture() {
        engine::RegisterAnimationAssets();
        engine::ClipPlayer::Join(*m_engine);
        engine::Layers::SetName(5, "Effect");
    }
    // The cache outlives a test, and most files share the name "Cub", so without this flush a
    // later test could be given the actions of an earlier one.
    ~ActionsFixture() override { Cache().Flush(); }

    static ActionCoreMng& Cache() { return ActionCoreMng::Instance(); }
    static engine::Ref<engine::TextAsset> File(const std::string& bytes, const std::string& name = "Cub") {
        return engine::TextAsset::Make(name, bytes);
    }
    // A player on an object of its own, with its action groups set before a file is loaded, since
    // they decide which actions are taken.
    static engine::Ref<MBActionBase> MakePlayer(const ActionNames& groups = {}) {
        const engine::Ref<MBActionBase> player = engine::GameObject::Make("Player")->AddComponent<MBActionBase>();
        player->AddUsingElement(ActionBase::Groups::Replace, groups);
        return player;
    }

    /// Puts files, by their paths below Assets/Resources, where the client loads them.
    void Serve(const std::map<std::string, std::string>& files) {
        for (const auto& [path, bytes] : files)
            m_folder.Write("Assets/Resources/" + path, bytes);
        // The pattern takes in the files below Assets/Resources, so they have to be written before
        // the packing.
        const std::string list = m_folder.Write("list.txt", R"(common [ "Assets/Resources/**" ])");
        ServeBundles(m_folder.Path(), engine::PackBundles(list, m_folder.Path() + "/Assets", m_folder.Path()).value());
    }
    /// Lets that many of an action's frames pass, in as few of the engine's as it allows: ten at most in each.
    void Step(double frames) {
        // 12.7 becomes an engine frame of 10 and one of 2.7, and 0 runs none. The division by 30
        // turns action frames into seconds.
        for (; frames > 0.0; frames -= 10.0)
            RunFrame(std::min(frames, 10.0) / 30.0);
    }
};

} // namespace game
