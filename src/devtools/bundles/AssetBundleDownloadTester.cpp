#include "devtools/bundles/AssetBundleDownloadTester.h"

#include "assets/bundles/AssetBundleManager.h"
#include "assets/catalogue/AllPatchInfo.h"
#include "assets/loader/AssetLoads.h"
#include "client/SceneRoots.h"
#include "engine/base/NumberFormat.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace game::Zanthor::AssetBundles::Test {

CLASS_TABLE(AskDownloadPopup, NEEDED_FIELD(message), METHOD(OnClickNegativeButton), METHOD(OnClickPositiveButton))
CLASS_TABLE(DownloadPopup, NEEDED_FIELD(message), NEEDED_FIELD(progress))
CLASS_TABLE(AssetBundleDownloadTester, FIELD(askDownloadPopup), FIELD(downloadPopup))

namespace {

/// An empty one until the patch's has been read.
const AllPatchInfo& Catalogue() {
    static const AllPatchInfo none;
    const std::shared_ptr<AllPatchInfo>& catalogue = AssetBundleManager::Instance()->allPatchInfo();
    return catalogue ? *catalogue : none;
}

} // namespace

void AskDownloadPopup::Show(Answer onAnswer) {
    callback = std::move(onAnswer);
    const float mebibytes = static_cast<float>(Catalogue().downloadInfo().totalDownloadFileSize) / 1048576.0f;
    message->SetText(engine::Format("패치 파일이 {0}개, {1:#,###.0}MB 있습니다.\n지금 모두 다운로드하시겠습니까?\n\n"
                                    "한 번만 다운로드합니다.\n필요할 때마다 다운로드하게 하는 방법도",
                                    Catalogue().totalCount(), mebibytes));
    Owner().SetActive(true);
    show = true;
}

void AskDownloadPopup::Hide() {
    Owner().SetActive(false);
    show = false;
}

engine::Routine AskDownloadPopup::ShowAndWait(Answer onAnswer) {
    Show(std::move(onAnswer));
    while (show)
        co_await engine::WaitRealSeconds(0.5f);
}

void AskDownloadPopup::CloseWith(bool answer) {
    if (const Answer onAnswer = callback) onAnswer(answer);
    Hide();
}

void DownloadPopup::Show() {
    Owner().SetActive(true);
}

void DownloadPopup::Hide() {
    Owner().SetActive(false);
}

void DownloadPopup::SetProgress() {
    const DownloadInfo& info = Catalogue().downloadInfo();
    message->SetText(engine::Format("다운로드 중 : {0}/{1}", info.downloadedCount, Catalogue().totalCount()));
    const auto total = static_cast<float>(info.totalDownloadFileSize);
    engine::Vector3 scale = progress->Owner().LocalScale();
    scale.x = total == 0.0f ? 1.0f : static_cast<float>(info.downloadedFileSize) / total;
    progress->Owner().SetLocalScale(scale);
}

engine::Routine AssetBundleDownloadTester::StartByCoroutine() {
    co_await LoadSceneAsyncOperation::Start(LobbyScene::NAME, AssetLoadOptions::From::AssetBundles);
}

} // namespace game::Zanthor::AssetBundles::Test
