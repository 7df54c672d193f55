/// The title's last step: the player chooses one of the accounts, or an empty slot, and is logged in to it.
#pragma once

#include "engine/objects/Routine.h"

#include <memory>

namespace game {

struct GetAccountInfoResponse;

class LoginSequence : public engine::AsyncOperation {
public:
    using AccountInfo = std::shared_ptr<const GetAccountInfoResponse>;

    /// `isFirst` is true for a title's first attempt.
    static std::shared_ptr<LoginSequence> Start(AccountInfo getAccountInfo, bool isFirst);
    ~LoginSequence() override { m_routine.Stop(); }

    bool keepWaiting() override { return m_wait; }
    /// False when the player chose nothing, or a reset is to come.
    bool isSuccess() const { return m_isSuccess; }
    const AccountInfo& getAccountInfo() const { return m_getAccountInfo; }
    bool isFirst() const { return m_isFirst; }
    void SetDone(bool success);

private:
    engine::Routine DoSequence();
    engine::Routine LogIn(int slot);

    AccountInfo m_getAccountInfo;
    bool m_isFirst = false;
    bool m_isSuccess = false;
    bool m_wait = true;
    engine::RoutineHandle m_routine;
};

} // namespace game
