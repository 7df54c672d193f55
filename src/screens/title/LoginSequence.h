/// The title's last step: the player chooses one of the accounts, or an empty slot, and is logged in to it.
#pragma once

#include "screens/title/TitleStep.h"

namespace game {

struct GetAccountInfoResponse;

class LoginSequence : public TitleStep<LoginSequence> {
public:
    using AccountInfo = std::shared_ptr<const GetAccountInfoResponse>;

    /// `isFirst` is true for a title's first attempt.
    LoginSequence(AccountInfo getAccountInfo, bool isFirst)
        : m_getAccountInfo(std::move(getAccountInfo)), m_isFirst(isFirst) {}

    /// False when the player chose nothing, or a reset is to come.
    bool isSuccess() const { return m_isSuccess; }
    const AccountInfo& getAccountInfo() const { return m_getAccountInfo; }
    bool isFirst() const { return m_isFirst; }
    void SetDone(bool success);

private:
    engine::Routine DoSequence() override;
    /// A new player may have an account on another device, which the phone's game service leads to.
    bool NeedsGameCenter() const;
    engine::Routine LogIn(int slot);

    AccountInfo m_getAccountInfo;
    bool m_isFirst = false;
    bool m_isSuccess = false;
};

} // namespace game
