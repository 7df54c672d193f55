/// Plays without a plan: touches, drags and back keys at random, with a liking for what it hasn't tried yet.
#pragma once

#include "engine/base/Random.h"
#include "engine/math/Vector2.h"

#include <deque>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace game {

class ScriptPlayer;

class Monkey {
public:
    /// `avoided` are paths as ObjectQuery has them: the monkey touches nothing on or below those.
    Monkey(ScriptPlayer& player, std::uint64_t seed, std::vector<std::string> avoided);

    /// Ends early if the client quits. Raises an Error, with the last moves, when the screen stays blocked or an error
    /// is logged.
    void Play(int moves);
    /// Presses the back key until the lobby's own screen asks whether to quit. Raises an Error when the key doesn't
    /// lead there. Ends early like `Play`, and where the tour leads a new player.
    void GoHome();

private:
    struct Target {
        std::string path;
        engine::Vector2 point;
    };

    void Report(const std::function<void()>& play);
    void Move();
    void GoBack(bool hasTouched);
    std::string AwaitRest();
    std::vector<Target> AwaitTargets();
    std::vector<Target> FindTargets() const;
    bool IsAnythingAvoided() const;
    const Target& Choose(const std::vector<Target>& targets);
    engine::Vector2 AnyPoint();
    void Feed(const std::string& input, const std::string& what);

    ScriptPlayer& m_player;
    engine::Random m_random;
    std::vector<std::string> m_avoided;
    std::deque<std::string> m_trail;
    /// How often each path was chosen, since the client's start.
    static inline std::map<std::string, int> s_tries;
    /// The log tells of each new set of open views.
    static inline std::set<std::string> s_seenViews;
    // A screen from which nothing leads on shows by the same views for very long.
    static inline std::string s_lastViews;
    static inline int s_movesWithoutEffect = 0;
};

} // namespace game
