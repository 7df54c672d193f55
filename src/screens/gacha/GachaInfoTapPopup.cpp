#include "screens/gacha/GachaInfoTapPopup.h"

#include "net/http/SessionManager.h"
#include "net/packets/ShopPackets.h"
#include "state/Holder.h"
#include "state/shop/ShopTF.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(GachaProbItem, NEEDED_FIELD(prefabParts), FIELD(setByComp), NEEDED_FIELD(probText))
CLASS_TABLE(GachaProbItems, OVERLOAD(SetItems, void), OVERLOAD(SetItems, void, bool))
CLASS_TABLE(GachaPickItems, OVERLOAD(SetItems, void), OVERLOAD(SetItems, void, bool))
CLASS_TABLE(GachaInfoTapPopup, NEEDED_FIELD(titleLabel), NEEDED_FIELD(listTab), NEEDED_FIELD(probTab),
            NEEDED_FIELD(probHeaderRoot), FIELD(gradeProbLabels), NEEDED_FIELD(probItems), NEEDED_FIELD(pickItems),
            FIELD(OnRecvPickNoticeList))

namespace {

/// The server counts chances in millionths.
constexpr float OnePercent = 10'000.0f;
constexpr std::string_view ListsOutOfDate = "E0043001";

} // namespace

// The lists

bool GachaProbItem::Set() {
    const std::shared_ptr<RandomPickNoticeInfo> line = Data();
    if (!line) return false;
    const std::shared_ptr<BaseItemData> item = line->GetItemData();
    prefabParts->Set(item);
    for (const auto& part : setByComp)
        if (part) part->Set(item);
    probText->SetText(engine::Format("{0:N2}%", static_cast<float>(line->prob) / OnePercent));
    return true;
}

void GachaProbItems::Set(const RecordList<RandomPickNoticeInfo>& notices) {
    list.clear();
    for (const auto& line : notices)
        if (line->labTy != TableEnum::lableType::Grade) list.push_back(line);
}

void GachaPickItems::Set(const RecordList<RandomPickNoticeInfo>& notices) {
    list.clear();
    for (const auto& line : notices)
        if (std::shared_ptr<BaseItemData> item = line->GetItemData()) list.push_back(std::move(item));
}

// The popup

engine::Routine GachaInfoTapPopup::OpenView(std::int32_t pickID, std::string titleKey) {
    const engine::Ref<GachaInfoTapPopup> popup = co_await CreateUIViewAsyncOperation<GachaInfoTapPopup>::Start();
    if (!popup) co_return;
    std::shared_ptr<RandomPickNoticeInfoData>& held = ShopTF::responseData[pickID];
    if (!held) held = std::make_shared<RandomPickNoticeInfoData>();
    held->pickID = pickID;
    popup->randomPickData = held;
    popup->titleLabel->SetTextByTableID(std::move(titleKey));
    popup->Open();
}

void GachaInfoTapPopup::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!randomPickData) return;
    GetPickNoticeListRequest request;
    request.shopVersion = Holder<ShopTF>().goodsListVersion();
    request.pNoticeVer = randomPickData->pNoticeVer;
    request.coinVersion = Holder<ShopTF>().noticeCoinListVersion();
    request.pickID = randomPickData->pickID;
    SessionManager::Instance().RequestHttpPost<GetPickNoticeListResponse>(
        request, [self = engine::Ref<GachaInfoTapPopup>(this)](bool result, const GetPickNoticeListResponse& response) {
            if (self) self->OnRecvNotices(result, response);
        });
}

void GachaInfoTapPopup::OnRecvNotices(bool result, const GetPickNoticeListResponse& response) {
    if (response.IsFail() && response.desc == ListsOutOfDate) {
        Holder<ShopTF>().RequestGoodsList(false);
        return Close(); // also while it is still coming, when the back key does nothing
    }
    if (!result) return;
    if (response.pNotices.IsPresent()) {
        *randomPickData = {}; // with the sums of the old lines
        randomPickData->pickID = response.pickID;
        randomPickData->pNotices = response.pNotices;
    }
    randomPickData->pNoticeVer = response.pNoticeVer;
    SetLayout(response.pickID);
    probItems->Set(randomPickData->pNotices);
    pickItems->Set(randomPickData->pNotices);
    OnRecvPickNoticeList.Call();
}

void GachaInfoTapPopup::SetLayout(std::int32_t pickID) {
    const auto items =
        GTableMng::Instance().FindItems<THItemList>([=](const THItemList& item) { return item.useValue == pickID; });
    const bool isBox = !items.empty() && items.front()->itemType == TableEnum::ItemType::RandomPick_Item;
    listTab->SetTextByTableID(isBox ? "RANDOMPICK_ITEM_GET_LIST" : "RANDOMPICK_GET_LIST");
    probTab->SetTextByTableID(isBox ? "RANDOMPICK_ITEM_PROB_LIST" : "RANDOMPICK_PROB_LIST");
    probHeaderRoot->SetActive(!isBox);
    if (isBox)
        probItems->SetHeader(nullptr);
    else
        SetGradeProb();
}

void GachaInfoTapPopup::SetGradeProb() {
    const engine::OrderedMap<std::int32_t, float>& sums = randomPickData->gradeProb();
    std::int32_t grade = 0;
    for (const engine::Ref<LocalizeText>& label : gradeProbLabels) {
        const auto sum = sums.find(++grade);
        Parts::SetText(label, engine::Format("{0}%", sum == sums.end() ? 0.0f : std::trunc(sum->second) / OnePercent));
    }
}

} // namespace game
