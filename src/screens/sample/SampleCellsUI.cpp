#include "screens/sample/SampleCellsUI.h"

#include "state/inventory/InvenTF.h"

namespace game {

CLASS_TABLE(SampleCellGrid, LIST_EVENTS)
CLASS_TABLE(SampleCellsUI, NEEDED_FIELD(medal), NEEDED_FIELD(rewards), NEEDED_FIELD(medals), NEEDED_FIELD(items),
            METHOD(OnClickMedal))

namespace {

template <class Record, class Owned>
std::vector<std::shared_ptr<BaseItemData>> RecordsOfAll(const std::vector<Owned>& owned) {
    std::vector<std::shared_ptr<BaseItemData>> records;
    for (const Owned& thing : owned) {
        const auto record = std::make_shared<Record>();
        record->Set(thing);
        records.push_back(record);
    }
    return records;
}

} // namespace

void SampleCellsUI::SetParameters(const ViewParameters& parameters) {
    Base::SetParameters(parameters);
    if (const auto quest = GetIntParameter(parameters, "quest"))
        rewards->Set(TableEnum::rewardType::REWARD_QUEST, *quest, GetIntParameter(parameters, "exp").value_or(0));
}

void SampleCellsUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!InvenTF::Medals()) return;
    auto records = RecordsOfAll<MyMedalData>(InvenTF::Medals()->listMedal());
    if (!records.empty()) medal->Set(records.front());
    medals->SetItems(std::move(records));
    items->SetItems(RecordsOfAll<MyItemData>(InvenTF::Items()->listItems()));
}

} // namespace game
