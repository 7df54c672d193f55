// The fields of medals.
#include "logs/ZTLogBuilder.h"
#include "records/server/ListForms.h"
#include "state/Holder.h"
#include "state/inventory/DictionaryTF.h"
#include "state/inventory/InvenTF.h"

namespace game {

namespace {

// Takes the list by value, so the medal's own skills stay as they are. The zeros go and the order
// stays: 101, 0, 305 becomes 101, 305.
std::vector<std::int32_t> LearntSkills(std::vector<std::int32_t> skills) {
    std::erase(skills, 0);
    return skills;
}

} // namespace

// Null for a medal that isn't held. The result is the medal as the inventory has it now, which the
// methods below use as the state before a change.
engine::Ref<QZMedal> ZTLogBuilder::GetQZMedal(const unique::id& uniqueID) const {
    return medalInvenTF()->Search(uniqueID);
}

// One medal

ZTLogBuilder& ZTLogBuilder::AddMedal(Key key, std::int32_t id, std::int32_t level, std::int32_t grade,
                                     std::int64_t unique) {
    // One prefix gives four keys, such as UseMedal_ID, UseMedal_Level, UseMedal_Grade and
    // UseMedal_Unique.
    const std::string prefix(key);
    return AddToMap(prefix + "_ID", id)
        .AddToMap(prefix + "_Level", level)
        .AddToMap(prefix + "_Grade", grade)
        .AddToMap(prefix + "_Unique", unique);
}

// For a held medal, its current rank is what goes into the _Grade key; a null medal writes the
// empty fields.
ZTLogBuilder& ZTLogBuilder::AddMedal(Key key, Medal data) {
    if (!data) return AddEmptyMedal(key);
    return AddMedal(key, data->charListTableID(), data->level(), data->curRank(), data->uniqueID().osn);
}

// Writes the same keys as the overload for held medals, so one from an answer and one from the
// inventory can be compared field by field.
ZTLogBuilder& ZTLogBuilder::AddMedal(Key key, Record<MedalInfo> data) {
    return data ? AddMedal(key, data->fennikID, data->lv, data->rank, data->medalNo) : AddEmptyMedal(key);
}

ZTLogBuilder& ZTLogBuilder::AddBeforeAfterMedal(Record<MedalInfo> afterData) {
    if (!afterData) return *this;
    // The old values come from the inventory and the new ones from the record, so this has to run
    // before the record is taken over; later both would be the same. A medal that isn't held yet
    // gets empty fields for its old state.
    return AddMedal("BeforeMedal", GetQZMedal(unique::id::Create(afterData->medalNo)))
        .AddMedal("AfterMedal", afterData);
}

// The medal must still be held. If it isn't, no entry for the use is made and the fields are the
// empty ones.
ZTLogBuilder& ZTLogBuilder::AddUseMedal(std::int64_t uniqueID) {
    const engine::Ref<QZMedal> medal = GetQZMedal(unique::id::Create(uniqueID));
    if (medal) AddMedalGetUseInfo(GetUse::Use, medal->charListTableID(), medal->level(), medal->curRank(), uniqueID);
    return AddMedal("UseMedal", medal);
}

ZTLogBuilder& ZTLogBuilder::AddGetMedal(Record<MedalInfo> data) {
    // Only a real record makes an entry; the call below handles null by itself and writes the
    // empty fields.
    if (data) AddMedalGetUseInfo(GetUse::Get, data->fennikID, data->lv, data->rank, data->medalNo);
    return AddMedal("GetMedal", data);
}

// With its equipment and skills

ZTLogBuilder& ZTLogBuilder::AddMedalDetail(Key prefix, Medal medal) {
    // Other than AddMedal, this writes nothing for null. A caller that wants the fields of an
    // empty slot has to call AddEmptyMedalDetail.
    if (!medal) return *this;
    return AddMedal(prefix, medal)
        .AddWornEquip(prefix, medal->equipIsn)
        .AddArrMedalSkillLevel(std::string(prefix) + "_ArrSkillID", medal);
}

// The record only names the serial of the worn piece. Its ID and grade are looked up in the
// inventory, and both are 0 if the piece isn't held there.
ZTLogBuilder& ZTLogBuilder::AddMedalDetail(Key prefix, Record<MedalInfo> medal) {
    if (!medal) return *this;
    return AddMedal(prefix, medal)
        .AddWornEquip(prefix, unique::id::Create(medal->eSlot))
        .AddArrMedalSkillLevel(std::string(prefix) + "_ArrSkillID", medal);
}

// Uses the same keys for the worn equipment and the skills as AddMedalDetail, so filled and empty
// slots have these fields in common.
ZTLogBuilder& ZTLogBuilder::AddEmptyMedalDetail(Key prefix) {
    // The service knows an empty slot by a serial that is a number and no text.
    return AddEmptyMedal(prefix)
        .AddToMap(std::string(prefix) + "_Unique", 0)
        .AddWornEquip(prefix, unique::id::zero)
        .AddToMap(std::string(prefix) + "_ArrSkillID", "");
}

ZTLogBuilder& ZTLogBuilder::AddWornEquip(Key prefix, const unique::id& equipIsn) {
    // An invalid ID isn't searched for at all. It ends like a piece that can't be found: both
    // fields are written as 0.
    const engine::Ref<QZItem> item = QZItem::IsValidUniqueID(equipIsn) ? GetQZItem(equipIsn) : nullptr;
    return AddToMap(std::string(prefix) + "_Equip_ID", item ? item->itemID() : 0)
        .AddToMap(std::string(prefix) + "_Equip_Grade", item ? item->grade() : 0);
}

// Null leaves the key out, whereas a medal without learnt skills still writes it.
ZTLogBuilder& ZTLogBuilder::AddArrMedalSkillLevel(Key key, Medal medal) {
    return medal ? AddDataArray(key, LearntSkills(medal->skills())) : *this;
}

ZTLogBuilder& ZTLogBuilder::AddArrMedalSkillLevel(Key key, Record<MedalInfo> medal) {
    // The record keeps its skills as one dotted text, which is split into numbers first, so that
    // the zeros drop out just as for a held medal.
    return medal ? AddDataArray(key, LearntSkills(ListForms::ReadDottedNumbers(medal->skills))) : *this;
}

// Sets the skills of the held medal against those of the record, and so has to run before the
// inventory is updated. If the medal isn't held, ArrBeforeSkillID is missing from the line.
ZTLogBuilder& ZTLogBuilder::AddMedalSkillLevelUpInfo(Record<MedalInfo> medal) {
    if (!medal) return *this;
    return AddMedal("Medal", medal)
        .AddArrMedalSkillLevel("ArrBeforeSkillID", GetQZMedal(unique::id::Create(medal->medalNo)))
        .AddArrMedalSkillLevel("ArrAfterSkillID", medal);
}

// Lists

ZTLogBuilder& ZTLogBuilder::AddCollection(Record<MedalInfo> data) {
    const engine::Ref<DictionaryTF> book = FindHolder<DictionaryTF>();
    // Without a record or a dictionary the empty fields are written. A medal that belongs to no
    // group takes the way below instead and gets an empty list.
    if (!data || !book) return AddEmptyCollection();
    std::string list;
    for (const DictionaryTF::PageRef& page : book->GetCollectionGroupsByTargetID(data->fennikID))
        AppendCollectionInfo(list, *page);
    return AddToMap("Collection", list);
}

ZTLogBuilder& ZTLogBuilder::AddArrUseMedal(Ids ids) {
    std::string list;
    for (const unique::id& id : ids) {
        const engine::Ref<QZMedal> medal = GetQZMedal(id);
        // A medal that isn't held leaves neither a list entry nor an entry for the use, so the two
        // stay in step.
        if (!medal) continue;
        AppendMedalInfo(list, *medal);
        AddMedalGetUseInfo(GetUse::Use, medal->charListTableID(), medal->level(), medal->curRank(), id.osn);
    }
    return AddToMap("ArrUseMedal", list);
}

ZTLogBuilder& ZTLogBuilder::AddArrGetMedal(const RecordList<MedalInfo>& datas, Medals medals) {
    std::string list;
    for (const auto& medal : datas) {
        // With NewOnly, a medal that is held already counts as an update and is left out. This
        // works only before the inventory takes over the records; with another choice each of them
        // is listed.
        if (medals == Medals::NewOnly && GetQZMedal(unique::id::Create(medal->medalNo))) continue;
        AppendMedalInfo(list, *medal);
        AddMedalGetUseInfo(GetUse::Get, medal->fennikID, medal->lv, medal->rank, medal->medalNo);
    }
    return AddToMap("ArrGetMedal", list);
}

// Each group adds two values, its type and then its page.
void ZTLogBuilder::AppendCollectionInfo(std::string& list, const CollectionGroup& group) {
    AppendArgs(list, {static_cast<std::int32_t>(group.collectionType), group.pageID});
}

// The order of ID, level, rank and serial has to stay the same in both overloads, since used and
// gained medals are listed in the same form.
void ZTLogBuilder::AppendMedalInfo(std::string& list, const QZMedal& medal) {
    AppendArgs(list, {medal.charListTableID(), medal.level(), medal.curRank(), medal.uniqueID().osn});
}

void ZTLogBuilder::AppendMedalInfo(std::string& list, const MedalInfo& medal) {
    AppendArgs(list, {medal.fennikID, medal.lv, medal.rank, medal.medalNo});
}

} // namespace game
