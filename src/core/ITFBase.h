/// What every state holder has beside its component: `class WealthTF : public ListeningComponent, public ITFBase`.
#pragma once

namespace game {

class ITFBase {
public:
    /// TFMng sets it after the creation step. What it switches is the holder's own business.
    bool doUpdate = false;

    /// The battle's scene has gone, whichever way it was left: the holder forgets what it kept for that battle alone.
    /// The reply that starts the next battle may have come already. What that has set stays.
    virtual void OnBattleEnded() {}

protected:
    ~ITFBase() = default;
};

} // namespace game
