#include "state/inventory/DictionaryTF.h"

#include "core/scene/CurrentScene.h"
#include "core/util/Answer.h"
#include "logs/ZTLogManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/QuestPackets.h"
#include "net/packets/ResponseBundles.h"
#include "screens/collection/NewMedalPopups.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/DialogRows.h"

namespace game {

// clang-format off
CLASS_TABLE(DictionaryTF,
    METHOD(OnRecvLogin), PROTOCOL_METHOD("Login", First),
    METHOD(OnRecvCompleteGeneralPage), PROTOCOL_METHOD("CompleteGeneralPage", First),
    METHOD(OnRecvCompleteLegendPage), PROTOCOL_METHOD("CompleteLegendPage", First),
    METHOD(OnReceiveMedalInfo), PROTOCOL_METHOD("AcquireMailItem", First), PROTOCOL_METHOD("BuyGoods", First),
        PROTOCOL_METHOD("CompleteQuest", First), PROTOCOL_METHOD("ExchangeSeasonPoint", First),
        PROTOCOL_METHOD("ExchangeWantedItem", First), PROTOCOL_METHOD("FinishStage", First),
        PROTOCOL_METHOD("FusionFennik", First), PROTOCOL_METHOD("GetQuestReward", First),
        PROTOCOL_METHOD("GetSeasonPassReward", First), PROTOCOL_METHOD("MurrowTrainFinish", First),
        PROTOCOL_METHOD("NonSyncPVPFinish", First), PROTOCOL_METHOD("ReadNotice", First),
        PROTOCOL_METHOD("SyncPVPFinish", First), PROTOCOL_METHOD("CompleteGeneralPage", Second),
        PROTOCOL_METHOD("CompleteLegendPage", Second))
// clang-format on

namespace {

template <class Test>
DictionaryTF::PageRef FindPage(const DictionaryTF::Pages& pages, Test&& test) {
    for (const auto& [pageID, page] : pages)
        if (test(*page)) return page;
    return nullptr;
}

bool IsRewardablePage(const CollectionGroup& page) {
    return page.rewardState == CollectionGroupRewardState::Rewardable;
}

/// Also ends with the scene: the popup's close action is then dropped.
engine::Routine ShowUntilClosed(std::function<engine::Routine(const DictionaryTF::Action& close)> show) {
    const auto closed = Answer<bool>::Make();
    co_await show(closed->Is(true));
    co_await closed;
}

} // namespace

void DictionaryTF::OnCreate() {
    ListeningComponent::OnCreate();
    InitializeData();
}

void DictionaryTF::InitializeData() {
    m_generalPages.clear();
    m_legendPages.clear();
    const GTableMng& tables = GTableMng::Instance();
    const auto all = [](const auto&) { return true; };
    for (const THGeneralPage* row : tables.FindItems<THGeneralPage>(all)) {
        PageRef& page = m_generalPages[row->pageID];
        if (!page)
            page = std::make_shared<CollectionGroup>(CollectionType::General, row->pageID, GENERAL_ITEM_COUNT,
                                                     row->pageType);
        page->AddCollection(row->key, row->charID, row->orderID);
    }
    for (const THLegendaryPage* row : tables.FindItems<THLegendaryPage>(all)) {
        PageRef& page = m_legendPages[row->legendaryID];
        if (!page)
            page = std::make_shared<CollectionGroup>(CollectionType::Legendary, row->legendaryID,
                                                     LEGENDARY_MATERIAL_COUNT, TableEnum::pageType::Normal);
        page->AddCollection(row->key, row->materialID, row->sortNumber);
    }
    for (const Pages* section : {&m_generalPages, &m_legendPages})
        for (const auto& [pageID, page] : *section)
            page->SortCollection();
}

// Questions

const DictionaryTF::Pages& DictionaryTF::GetCollectionGroupDic(CollectionType type) const {
    return type == CollectionType::General ? m_generalPages : m_legendPages;
}

DictionaryTF::PageRef DictionaryTF::GetCollectionGroup(CollectionType type, std::int32_t pageID) const {
    const Pages& pages = GetCollectionGroupDic(type);
    const auto found = pages.find(pageID);
    return found == pages.end() ? nullptr : found->second;
}

std::vector<DictionaryTF::PageRef> DictionaryTF::GetCollectionGroupsByTargetID(std::int32_t collectionTargetID) const {
    std::vector<PageRef> found;
    for (const Pages* section : {&m_legendPages, &m_generalPages})
        for (const auto& [pageID, page] : *section)
            if (page->ExistsCollection(collectionTargetID)) found.push_back(page);
    return found;
}

DictionaryTF::PageRef DictionaryTF::GetCollectionGroupByTargetID(std::int32_t collectionTargetID) const {
    const std::vector<PageRef> found = GetCollectionGroupsByTargetID(collectionTargetID);
    return found.empty() ? nullptr : found.front();
}

std::shared_ptr<Collection> DictionaryTF::GetCollectionByTargetID(CollectionType type, std::int32_t targetID) const {
    for (const auto& [pageID, page] : GetCollectionGroupDic(type))
        if (std::shared_ptr<Collection> entry = page->GetCollection(targetID)) return entry;
    return nullptr;
}

std::optional<CollectionAlarm> DictionaryTF::CreateCollectionAlarm(std::int32_t itemID) const {
    const PageRef page = GetCollectionGroupByTargetID(itemID);
    if (!page) return std::nullopt;
    return CollectionAlarm{page, itemID};
}

std::vector<std::shared_ptr<CollectionData>> DictionaryTF::CreateCollectionDataList(CollectionType type,
                                                                                    std::int32_t pageID) const {
    return CreateCollectionDataList(GetCollectionGroup(type, pageID));
}

std::vector<std::shared_ptr<CollectionData>> DictionaryTF::CreateCollectionDataList(const PageRef& page) {
    std::vector<std::shared_ptr<CollectionData>> records;
    if (!page) return records;
    for (const auto& entry : page->collections)
        if (const auto record = std::make_shared<CollectionData>(); record->Set(entry, *page))
            records.push_back(record);
    return records;
}

DictionaryTF::PageRef DictionaryTF::HasNewRewardableCollection(CollectionType type) const {
    return FindPage(GetCollectionGroupDic(type),
                    [](const CollectionGroup& page) { return IsRewardablePage(page) && page.HasNewCollection(); });
}

bool DictionaryTF::HasRewardableCollection(CollectionType type) const {
    return FindPage(GetCollectionGroupDic(type), IsRewardablePage) != nullptr;
}

bool DictionaryTF::HasNewCollection(CollectionType type) const {
    return FindPage(GetCollectionGroupDic(type), std::mem_fn(&CollectionGroup::HasNewCollection)) != nullptr;
}

// Changes

void DictionaryTF::ClearNewCollection(CollectionType type, std::int32_t pageID) {
    if (const PageRef page = GetCollectionGroup(type, pageID)) page->ClearNewCollection();
}

void DictionaryTF::SetRewarded(CollectionType type, const Ids& pageIDs) {
    for (const std::int32_t pageID : pageIDs)
        if (const PageRef page = GetCollectionGroup(type, pageID)) page->SetRewarded();
}

void DictionaryTF::SetCollected(const engine::NullableList<std::int32_t>& collectTargetIds, bool isNew) {
    if (!collectTargetIds.IsPresent()) return;
    for (const Pages* section : {&m_generalPages, &m_legendPages})
        for (const auto& [pageID, page] : *section)
            page->SetCollected(collectTargetIds, isNew);
}

void DictionaryTF::SetNewRewardCollected(const RecordList<RewardInfo>& rewards) {
    if (rewards.IsPresent()) SetCollected(GetNewMedalIDList(rewards), true);
}

void DictionaryTF::SetNewRewardCollected(const std::shared_ptr<RewardInfo>& reward) {
    if (reward) SetCollected({reward->itemID}, true);
}

// Showing new medals

DictionaryTF::Ids DictionaryTF::GetNewMedalIDList(const RecordList<RewardInfo>& rewards) {
    Ids ids;
    for (const auto& reward : rewards)
        if (reward->IsNewMedal() && std::ranges::find(ids, reward->itemID) == ids.end()) ids.push_back(reward->itemID);
    return ids;
}

void DictionaryTF::ShowNewMedalList(const RecordList<RewardInfo>& rewards, bool showDialog, Action onCloseView) {
    engine::AsyncStepExecutor::Start(ShowNewMedalListAsync(rewards, showDialog, std::move(onCloseView)));
}

engine::Routine DictionaryTF::ShowNewMedalListAsync(const RecordList<RewardInfo>& rewards, bool showDialog,
                                                    Action onCloseView) {
    return ShowNewMedalListAsync(GetNewMedalIDList(rewards), showDialog, std::move(onCloseView));
}

engine::Routine DictionaryTF::ShowNewMedalListAsync(Ids newMedalIds, bool showDialog, Action onCloseView) {
    const CurrentScene scene;
    const engine::Ref<DictionaryTF> book = FindHolder<DictionaryTF>();
    if (book) book->NewMedalAlarmClose = false;
    for (auto shown = newMedalIds.begin(); shown != newMedalIds.end() && !scene.IsOver(); ++shown) {
        co_await ShowNewMedalAsync(*shown, showDialog, Ids(shown + 1, newMedalIds.end()), nullptr);
        if (book.WasSet() && !book) co_return; // the session has ended, and nothing of it is shown on the title
    }
    if (onCloseView && !scene.IsOver()) onCloseView();
    if (book && QuestTF::HasPlayingTutorialQuestTrigger()) book->NewMedalAlarmClose = true;
}

engine::Routine DictionaryTF::ShowNewMedalAsync(std::int32_t newMedalId, bool showDialog, Ids nextMedalIds,
                                                Action onCloseView) {
    const CurrentScene scene;
    if (showDialog)
        co_await ShowUntilClosed([=](const Action& close) { return NewCharacterPopupUI::Show(newMedalId, close); });
    if (scene.IsOver()) co_return;
    const engine::Ref<DictionaryTF> book = FindHolder<DictionaryTF>();
    if (const std::optional<CollectionAlarm> alarm = book ? book->CreateCollectionAlarm(newMedalId) : std::nullopt)
        co_await ShowUntilClosed([&](const Action& close) {
            return alarm->group->collectionType == CollectionType::General
                       ? GeneralCollectionAlarmPopup::Show(*alarm, nextMedalIds, close)
                       : LegendaryCollectionAlarmPopup::Show(*alarm, nextMedalIds, close);
        });
    if (onCloseView && !scene.IsOver()) onCloseView();
}

// Replies

void DictionaryTF::OnRecvLogin(const LoginResponse& response) {
    if (response.IsFail() || !response.pages) return;
    SetRewarded_GeneralCollection(response.pages->rewardedGeneralPages);
    SetRewarded_LegendCollection(response.pages->rewardedLegendPages);
    SetCollected(response.pages->collectedMedals, false);
}

void DictionaryTF::OnRecvCompleteGeneralPage(const CompleteGeneralPageResponse& response) {
    if (response.IsSuccess()) SetRewarded_GeneralCollection(response.pgID);
}

void DictionaryTF::OnRecvCompleteLegendPage(const CompleteLegendPageResponse& response) {
    if (response.IsSuccess()) SetRewarded_LegendCollection(response.pgID);
}

void DictionaryTF::OnReceiveMedalInfo(const MedalInfoResponseBundle& response) {
    if (response.IsFail()) return;
    SetNewRewardCollected(response.rewards);
    SetNewRewardCollected(response.reward);
    ZTLogManager::Instance().CollectNewMedal(response);
}

} // namespace game
