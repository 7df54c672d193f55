/*
 * Shows tips on the screens after a lost battle, one page at a time. Each screen fills m_tips when
 * it appears, and paging in the shared base then calls the screen's own ShowTip, so a page number
 * is simply an index in that list. The plain screen sorts its tips and starts at a random one,
 * while the train screen puts the tips of the current area first.
 */
#include "screens/battle/results/StageClearFailUI.h"

#include "assets/loader/AssetLoads.h"
#include "engine/base/Random.h"
#include "engine/base/StableSort.h"
#include "screens/battle/results/StageClearResultMyMedalItems.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "triggers/tutorial/TutorialManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/Pieces.h"

namespace game {

using TableEnum::TutorialScene;

CLASS_TABLE(StageClearTipsUI, METHOD(OnClickNext), METHOD(OnClickPrev))
CLASS_TABLE(StageClearFailUI, NEEDED_FIELD(title), NEEDED_FIELD(description), NEEDED_FIELD(rawImage))
CLASS_TABLE(StageClearFailTrainUI, NEEDED_FIELD(myMedalItems), NEEDED_FIELD(title), NEEDED_FIELD(desc))

void StageClearTipsUI::ShowPage(std::int32_t index) {
    // An index outside the list gives null, and the current page then stays, so m_curPageIndex
    // moves only to a page that exists.
    const THTutorial* tip = Parts::SafeGet(m_tips, index);
    if (!tip) return;
    m_curPageIndex = index;
    ShowTip(*tip);
}

void StageClearTipsUI::Turn(std::int32_t pages) {
    const auto count = static_cast<std::int32_t>(m_tips.size());
    // Adding the count keeps a step back from going negative: of 5 tips, page 0 and a step of -1
    // give 4, and page 4 and a step of 1 give 0. The check for an empty list also prevents a
    // division by zero.
    if (count > 0) ShowPage((m_curPageIndex + pages + count) % count);
}

void StageClearTipsUI::OnDestroy() {
    Base::OnDestroy();
    UI::Manager::UnloadUnusedAssets(); // the tips' pictures
}

void StageClearFailUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    m_tips = TutorialManager::FindTutorialDataList(TutorialScene::Lose, 0);
    // Without tips the screen keeps its texts, and the upgrade button isn't asked for either.
    if (m_tips.empty()) return;
    // Never the last of several, so that there is one to page on to.
    const std::int32_t start = engine::Random::Shared().Range(0, static_cast<std::int32_t>(m_tips.size()) - 1);
    // Sorting comes before the first page is shown, because `start` counts in the sorted list.
    // Tips with the same step keep the order in which they were found.
    engine::StableSort(m_tips,
                       [](const THTutorial* left, const THTutorial* right) { return left->step < right->step; });
    show(start);
    if (const auto bar = Owner().GetComponentInChildren<StageClearBottomButtons>(engine::Search::WithInactive))
        bar->SetUpgradeButton(true);
}

void StageClearFailUI::ShowTip(const THTutorial& tip) {
    Parts::SetTextKey(title, tip.title);
    Parts::SetTextKey(description, tip.desc);
    const auto picture = SundriesFunc::LoadAsset<engine::Texture>(std::string(tip.img));
    rawImage->SetTexture(picture);
    // Without a picture the image is switched off, so it doesn't draw an empty texture.
    rawImage->SetEnabled(static_cast<bool>(picture));
}

void StageClearFailTrainUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    const std::int32_t areaID = Holder<StageTF>().CurrentAreaID();
    m_tips = TutorialManager::FindTutorialDataList(TutorialScene::TrainAttack, areaID);
    // The general tips are appended and the list isn't sorted, so those of the area stay in front.
    std::ranges::copy(TutorialManager::FindTutorialDataList(TutorialScene::Lose, 0), std::back_inserter(m_tips));
    if (m_tips.empty()) return;
    SetDesc(m_curPageIndex);
    if (const auto bar = Owner().GetComponentInChildren<StageClearBottomButtons>(engine::Search::WithInactive))
        bar->SetReplayButton(false);
}

void StageClearFailTrainUI::ShowTip(const THTutorial& tip) {
    Parts::SetTextKey(title, tip.title);
    Parts::SetTextKey(desc, tip.desc);
}

} // namespace game
