#include "screens/mail/PostNoticePopup.h"

#include "camera/dialogs/DialogTextHandlers.h"
#include "camera/dialogs/DialogTextPrefabParts.h"
#include "core/time/TimeUtility.h"
#include "net/http/SessionManager.h"
#include "net/packets/MailPackets.h"
#include "tables/localize/StringMng.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/parts/lists/MyItemSimple.h"
#include "ui/parts/popups/RewardPopup.h"

namespace game {

CLASS_TABLE(PostNoticePopup, NEEDED_FIELD(title), NEEDED_FIELD(dialogText), NEEDED_FIELD(dialogTextHelper),
            NEEDED_FIELD(sendTime), NEEDED_FIELD(remainTime), NEEDED_FIELD(rewardPanel), FIELD(rewardSlots),
            NEEDED_FIELD(alreadyReceiveMessage), NEEDED_FIELD(receiveButton), NEEDED_FIELD(accpetButton),
            NEEDED_FIELD(closeButton), METHOD(OnClickReceiveReward), METHOD(OnRecvReceiveReward),
            PROTOCOL_METHOD("ReadNotice", Last))

namespace {

/// What could end a tag isn't taken for an address either.
bool IsWebAddress(std::string_view address) {
    return (address.starts_with("http://") || address.starts_with("https://")) &&
           address.find_first_of("<> \n") == std::string_view::npos;
}

} // namespace

engine::Routine PostNoticePopup::OpenMine(std::shared_ptr<PostData> record) {
    const engine::Ref<PostNoticePopup> popup = co_await CreateUIViewAsyncOperation<PostNoticePopup>::Start();
    if (!popup) co_return;
    popup->SetData(std::move(record));
    popup->Open();
}

void PostNoticePopup::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!first || !m_postData) return;
    remainTime->SetTargetTime(m_postData->remainTime);
    const DateTime sent = TimeUtility::GetDateTimeFromServerTick(m_postData->sendTime);
    sendTime->SetText(engine::Format("{0:0000}-{1:00}-{2:00} {3:00}:{4:00}:{5:00}", sent.year, sent.month, sent.day,
                                     sent.hour, sent.minute, sent.second));

    const bool hasRewards = m_postData->isItemContained();
    const bool isRead = m_postData->isAlreadyRead;
    ShowPostRewards(rewardSlots, m_postData->items);
    rewardPanel->SetActive(hasRewards);
    Parts::Show(receiveButton, !isRead && hasRewards);
    accpetButton->SetActive(!isRead && !hasRewards);
    closeButton->SetActive(isRead || hasRewards);
    alreadyReceiveMessage->SetActive(isRead && hasRewards);
    StartRoutine(ShowContent());
}

engine::Routine PostNoticePopup::ShowContent() {
    title->SetText(m_postData->title);
    dialogText->GenerateParts(); // the helper looks for its tags in the piece
    std::string text = m_postData->message;
    if (IsWebAddress(m_postData->imageURL))
        text += "\n" + dialogTextHelper->GenerateTaggedString<DialogTextRawImageWithURL>(m_postData->imageURL);
    if (IsWebAddress(m_postData->link))
        text += "\n\n" + dialogTextHelper->GenerateTaggedString<DialogTextHyperLink>(m_postData->link);
    co_await dialogText->SetMessageTextSequential(text);
    dialogText->ResetScrollPosition();
}

void PostNoticePopup::Close(Tween tween) {
    if (m_postData && !m_postData->isAlreadyRead && !m_postData->isItemContained()) OnClickReceiveReward();
    Base::Close(tween);
}

void PostNoticePopup::OnClickReceiveReward() {
    if (!m_postData) return;
    for (const std::shared_ptr<PostReward>& reward : m_postData->items)
        if (!HasRoomForReward(*reward)) return;
    ReadNoticeRequest request;
    request.noticeNo = static_cast<std::int32_t>(m_postData->no);
    SessionManager::Instance().RequestHttpPost(request);
}

void PostNoticePopup::OnRecvReceiveReward(const ReadNoticeResponse& response) {
    // The reply may be that for the notice that was closed just before.
    if (response.IsFail() || !m_postData || response.noticeNo != m_postData->no) return;
    Parts::Show(receiveButton, false);
    if (!m_postData->isItemContained()) return;
    alreadyReceiveMessage->SetActive(true);
    RewardPopup::ShowRewards("", StringMng::Get("POPUP_TITLE_REWARD"), response.rewards, {},
                             {.showNewMedalPopup = true, .showDialog = true});
}

} // namespace game
