/// What every state holder has beside its component: `class WealthTF : public ListeningComponent, public ITFBase`.
#pragma once

namespace game {

class ITFBase {
public:
    /// TFMng sets it after the creation step. What it switches is the holder's own business.
    bool doUpdate = false;

protected:
    ~ITFBase() = default;
};

} // namespace game
