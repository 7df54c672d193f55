#include "screens/profile/AskChangeUserText.h"

#include "net/http/SessionManager.h"
#include "net/packets/ProfilePackets.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tables/localize/LocalizeUtility.h"
#include "tables/localize/StringMng.h"

namespace game {

CLASS_TABLE(AskChangeUserText)
CLASS_TABLE(AskChangeUserNickname, METHOD(OnAsk), PROTOCOL_METHOD("ChangeUserNick", First))
CLASS_TABLE(AskChangeUserIntroMessage, METHOD(OnAsk), PROTOCOL_METHOD("ChangeUserIntroMessage", First))

// The name

void AskChangeUserNickname::Ask() {
    SessionManager::Instance().RequestHttpPost(ChangeUserNickRequest(inputText()));
}

bool AskChangeUserNickname::Check(std::string& errorCode) {
    errorCode = Holder<UserInfoTF>().CheckNickNameIsAvailable(inputText()).value_or("");
    return errorCode.empty();
}

std::string AskChangeUserNickname::initialText() const {
    return Holder<UserInfoTF>().userName();
}

// The message

void AskChangeUserIntroMessage::Ask() {
    SessionManager::Instance().RequestHttpPost(ChangeUserIntroMessageRequest(inputText()));
}

bool AskChangeUserIntroMessage::Check(std::string& errorCode) {
    const std::string message = inputText();
    if (LocalizeUtility::IsBlank(message)) {
        errorCode = "USERINFO_MSG_BLANK";
        return false;
    }
    const TextRules rules{.minCharacterLength = minCharacterLength(), .maxCharacterLength = maxCharacterLength()};
    return StringMng::Instance().IsAvaliable({}, message, rules, errorCode);
}

std::string AskChangeUserIntroMessage::initialText() const {
    return Holder<UserInfoTF>().introMessage();
}

} // namespace game
