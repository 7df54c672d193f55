#include "ui/parts/families/ObtainInfoButton.h"

#include "core/scene/SceneObjects.h"
#include "core/text/StringExtension.h"
#include "state/Holder.h"
#include "state/inventory/QZItem.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "tables/rows/RewardRows.h"
#include "tables/rows/RuleGetters.h"
#include "tables/rows/StageRows.h"
#include "tables/rows/StageRuleRows.h"
#include "ui/framework/ViewFunctions.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/popups/MedalDetailPopup.h"
#include "ui/parts/popups/MovePopup.h"

namespace game::Parts::BaseItems {

using TableEnum::ObtainType;
namespace ObtainRule = THObtainTypeRuleTestGetter;

CLASS_TABLE(ObtainInfoButton, METHOD(OnClick))

namespace {

void MoveToStage(std::int32_t stageID) {
    const auto quests = FindHolder<QuestTF>();
    const auto quest = quests ? quests->GetQuestFromStageIDs(stageID, false) : nullptr;
    if (const auto stages = FindHolder<StageTF>())
        stages->ToggleAndMoveToChapterMap(StageTF::GetAreaID(stageID), quest ? quest->questID : 0);
}

const char* LockedMessageOf(TableEnum::StageType type) {
    using enum TableEnum::StageType;
    if (type == Weekly || (type >= Weekly1 && type <= Weekly5)) return "LOCKED_MSG_DUNGEON";
    return type == Train || type == Event ? "LOCKED_MSG_EVENT_STAGE" : "LOCKED_MSG_CHAPTER";
}

} // namespace

void ObtainInfoButton::Set(RecordRef data) {
    m_obtainItemData = data;
    m_moveData.reset();
}

void ObtainInfoButton::OnClick() {
    if (!m_moveData) m_moveData = GetItems();
    engine::AsyncStepExecutor::Start(
        MovePopup::OpenMovePopup({m_moveData->begin(), m_moveData->end()}, "OBTAIN_POP_TITLE"));
}

bool ObtainInfoButton::Matches(const THObtain& row) const {
    const BaseItemData& item = *m_obtainItemData;
    if (row.itemType == item.ItemType() && row.itemID == item.ItemID()) return true;
    return QZItem::IsEquipItemType(item.ItemType()) && item.ItemGroup() != 0 && row.itemGroup == item.ItemGroup();
}

ObtainInfoButton::Routes ObtainInfoButton::GetItems() const {
    if (!m_obtainItemData) return {};
    Routes routes;
    std::unordered_map<std::int32_t, Routes::value_type> routeOfArea;
    for (const THObtain* row :
         GTableMng::Instance().FindItems<THObtain>([&](const THObtain& row) { return Matches(row); })) {
        const auto route = std::make_shared<ObtainMoveData>(&Owner(), *row);
        if (row->obtainType == ObtainType::Stage) {
            const std::int32_t areaID = StageTF::GetAreaID(row->obtainValue);
            route->interactable = route->showGoButton && IsActiveStage(row->obtainValue, areaID);
            Routes::value_type& listed = routeOfArea[areaID];
            if (listed && !route->interactable) continue;
            std::erase(routes, listed);
            listed = route;
        }
        routes.push_back(route);
    }
    return routes;
}

bool ObtainInfoButton::IsActiveStage(std::int32_t stageID, std::int32_t areaID) {
    const auto quests = FindHolder<QuestTF>();
    const auto stages = quests ? quests->GetStagesByQuestOrDefault(areaID, true) : std::nullopt;
    if (!stages) return false;
    if (stages->directStageID != 0) return stages->directStageID == stageID;
    if (stages->stageListItem) return stages->stageListItem->key == stageID;
    return std::ranges::any_of(stages->stageRepeatItems, [&](const auto* row) { return row->stageID == stageID; });
}

ObtainInfoButton::ObtainMoveData::ObtainMoveData(ObjectRef buttonObject, const THObtain& obtain)
    : m_buttonObject(buttonObject), m_obtain(&obtain) {
    const ObtainType type = obtain.obtainType;
    key = obtain.key;
    background = backgroundColor = bullet = MoveButtonSpriteData::HIDE;
    if (ObtainRule::GetItem(type))
        background = {MoveButtonSpriteData::ShowState::Show,
                      std::string(ObtainRule::GetBackgroundSpriteAtlasName(type)),
                      std::string(ObtainRule::GetBackgroundSpriteName(type))};
    title = obtain.obtainString;
    if (type == ObtainType::Stage) stageID = obtain.obtainValue;
    const std::string_view target = ObtainRule::GetUI(type);
    const bool isThere = !target.empty() && UI::Manager::IsPlaying(target, ViewSearch::AlsoBehind);
    showGoButton = interactable = ObtainRule::GetShowGoButton(type) && !isThere;
}

ObtainInfoButton::ObtainMoveData::Link ObtainInfoButton::ObtainMoveData::ConvertDeepLink() const {
    const ObtainType type = m_obtain->obtainType;
    Link link{std::string(ObtainRule::GetScene(type)), std::string(ObtainRule::GetDeepLink(type))};
    StringExtension::ReplaceAll(link.deepLink, "{obtainType}", engine::EnumText(type));
    StringExtension::ReplaceAll(link.deepLink, "{obtainValue}", std::to_string(m_obtain->obtainValue));
    StringExtension::ReplaceAll(link.deepLink, "{itemType}", engine::EnumText(m_obtain->itemType));
    StringExtension::ReplaceAll(link.deepLink, "{itemID}", std::to_string(m_obtain->itemID));
    return link;
}

void ObtainInfoButton::ObtainMoveData::Move() const {
    // Closing a view may end this record.
    const THObtain& obtain = *m_obtain;
    const Link link = ConvertDeepLink();
    const auto view = SundriesFunc::FindInParents<ViewController>(m_buttonObject);
    if (dynamic_cast<MedalDetailPopup*>(view.Get())) view->Close();

    if (obtain.obtainType == ObtainType::Stage) {
        MoveToStage(obtain.obtainValue);
    } else if (obtain.obtainType == ObtainType::Goods_Shop || obtain.obtainType == ObtainType::Goods_PVP) {
        if (const auto shop = SundriesFunc::FindUIView("ShopUI")) shop->Close(Tween::No);
        DeepLinkManager::MoveWithDeepLinkAsync(link.deepLink, Tween::Yes);
    } else {
        UI::Manager::LoadSceneAsync(link.scene, {.deepLink = link.deepLink});
    }
}

void ObtainInfoButton::ObtainMoveData::ShowMessageAlarm() const {
    if (m_obtain->obtainType != ObtainType::Stage) return;
    if (const THStageList* stage = RowOf<THStageList>(m_obtain->obtainValue))
        MessageAlarmUI::Refuse(LockedMessageOf(stage->stageType));
}

} // namespace game::Parts::BaseItems
