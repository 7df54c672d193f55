/*
 * Fills the widgets of a medal's panel from a medal record: level, rank, gauge, stats, worn items
 * and the panel's head. Each Set finds its widget on its own object and does nothing, or hides
 * itself, when there is none. A record without a medal to show clears the widget, so a reused
 * object doesn't keep old values. Stats come in two steps, first the medal alone from the tables,
 * then the share of the items that WornBy finds.
 */
#include "ui/parts/families/MedalParts.h"

#include "battle/actors/QZActorFormula.h"
#include "core/util/MathEx.h"
#include "screens/medal/inventory/InventoryAddExpPopup.h"
#include "state/inventory/InvenTF.h"
#include "ui/components/newmark/NewMark.h"
#include "ui/parts/common/Stats.h"
#include "ui/parts/families/CharacterParts.h"

namespace game::Parts::Medals {

using Characters::ShownMedal;

ENUM_TABLE(MedalKind, MEMBER(None), MEMBER(MyMedal), MEMBER(FriendMedal))

CLASS_TABLE(IsNewMedal)
CLASS_TABLE(MedalLevel)
CLASS_TABLE(MedalMaxLevel)
CLASS_TABLE(MedalRankString)
CLASS_TABLE(MedalLevelAndProgress, FIELD(m_UseUpdateExp))
CLASS_TABLE(MedalStats)
CLASS_TABLE(EquippedItem, FIELD(onClick), METHOD(OnClick), METHOD(OnUpdateMyItems))
CLASS_TABLE(EquippedSoul)
CLASS_TABLE(MedalShowOrHide, FIELD(showTypes), FIELD(hideTypes), FIELD(hideAtCreation))
CLASS_TABLE_NAMED("Medals.MedalInfo", MedalInfo, FIELD(addExpButton), FIELD(characterName), FIELD(changeCharacterName),
                  FIELD(levelAndExp), FIELD(unknownName), FIELD(showAddExpButton), FIELD(showLevelAndExp),
                  FIELD(isUnknownMedal), METHOD(OnClickAddExp), METHOD(OnShowLevelAndExpToggle))
CLASS_TABLE(MedalInfoPrefabParts, FIELD(showAddExpButton), METHOD(OnShowLevelAndExpToggle))

namespace {

// The type of the record decides, not its content: an empty MyMedalData still counts as the
// player's own, and null doesn't.
bool IsMine(const std::shared_ptr<MedalData>& data) {
    return dynamic_cast<const MyMedalData*>(data.get()) != nullptr;
}

/// What the record's live medal wears in a slot; absent for nothing. Items of all owners have ids of their own.
Ref<QZItem> WornBy(const std::shared_ptr<MedalData>& data, unique::id QZMedal::* slot) {
    // The record must hold a medal before its type is asked, since only then is there something to
    // search for.
    if (!BaseItemData::Has(data)) return nullptr;
    Ref<QZMedal> medal;
    if (const auto* live = dynamic_cast<const LiveMedalData*>(data.get())) medal = live->QZMedal();
    // The record of a lent medal outlasts its pooled object, which may be another medal by now.
    if (dynamic_cast<const FriendMedalData*>(data.get())) medal = QZMedal::Search(data->UniqueID());
    // The slot is a pointer to a member of QZMedal, so one function serves equipIsn and soulIsn
    // alike.
    return medal ? QZItem::Search(medal.Get()->*slot) : nullptr;
}

// Makes a record even for a null item and hands it to the cell, so that the cell drops the item
// shown before. The caller gets the same record, which it may keep for later clicks.
std::shared_ptr<MyItemData> ShowItem(const engine::Component& part, const Ref<QZItem>& item) {
    const auto record = std::make_shared<MyItemData>();
    record->Set(item);
    if (const auto cell = part.GetComponent<SetToAllMyItemComponents>()) cell->Set(record);
    return record;
}

} // namespace

BaseStats::BaseStats(const std::shared_ptr<MedalData>& data) {
    if (!BaseItemData::Has(data)) return;
    const THCharList& character = *data->CharListItem();
    const QZMedalData& medal = *data->Medal();
    const auto baseRank = static_cast<std::int32_t>(character.rank);
    // A rank or level of 0 counts as not set: rank falls back to the character's base rank and
    // level to 1. With base rank 3, curRank 0 and level 0, the status row is that of rank 3 at
    // level 1.
    const THStatus* status = RowOf<THStatus>(
        QZActorFormula::GetConvertStatusID(character.statusID, baseRank, medal.curRank != 0 ? medal.curRank : baseRank,
                                           medal.level != 0 ? medal.level : 1));
    if (!status) return;
    hp = MathEx::RoundToInt(QZActorFormula::GetRawHP(character, *status));
    attack = MathEx::RoundToInt(QZActorFormula::GetRawAttack(character, *status));
    defence = MathEx::RoundToInt(QZActorFormula::GetRawDefense(character, *status));
    critical = QZActorFormula::GetRawCritical(character);
}

// Rounds for one item at a time. With base 57 and two items of ratio 0.1, each adds 5.7 rounded to
// 6, so the sum is 12, where a single rounding of 11.4 would give 11.
std::int32_t BonusOf(std::int32_t base, float ratio) {
    return MathEx::RoundToInt(static_cast<float>(base) * ratio);
}

void IsNewMedal::Set(RecordRef data) {
    const auto mark = GetComponent<NewMarkPrefabParts>();
    if (!mark) return Show(this, false);
    mark->SetNew(data->HasItem() && data->newState() != NewState::Old);
}

void MedalLevel::Set(RecordRef data) {
    const auto level = GetComponent<Level>();
    if (!level) return;
    const QZMedalData* medal = ShownMedal(data);
    if (!medal) return level->Clear();
    // A RevisedLevel below 1 means no revision. For a medal of level 30, a RevisedLevel of 0
    // passes 30 and 30, and one of 45 passes 30 and 45.
    level->SetRevisedLevel(medal->level, data->RevisedLevel < 1 ? medal->level : data->RevisedLevel);
}

void MedalMaxLevel::Set(RecordRef data) {
    const auto level = GetComponent<Level>();
    if (!level) return;
    const QZMedalData* medal = ShownMedal(data);
    if (!medal) return level->Clear();
    level->Set(medal->maxLevel);
}

void MedalRankString::Set(RecordRef data) {
    const QZMedalData* medal = ShownMedal(data);
    if (const auto rank = GetComponent<RankString>()) rank->Set(medal ? medal->curRank : 0);
}

void MedalLevelAndProgress::Set(RecordRef data) {
    const auto gauge = GetComponent<LevelAndProgress>();
    if (!gauge) return;
    const QZMedalData* medal = ShownMedal(data);
    // The gain is looked for only if the template asks for it and there is a medal to show.
    const auto* result = m_UseUpdateExp && medal ? dynamic_cast<const MyMedalDataWithExtra*>(data.get()) : nullptr;
    if (result && result->updateExp()) return gauge->SetUpdateExp(result->updateExp());
    // Takes back a gain set for an earlier record before the gauge is cleared or gets plain
    // values.
    gauge->SetUpdateExp(std::nullopt);
    if (!medal) return gauge->Clear();
    gauge->SetLevelAndProgress(*medal);
}

void MedalStats::Set(RecordRef data) {
    const auto stats = GetComponent<Stats>();
    if (!stats) return;
    const BaseStats base(data);
    // Built from null, so every bonus starts at 0.
    BaseStats bonus(nullptr);
    for (const Ref<QZItem>& item : {WornBy(data, &QZMedal::equipIsn), WornBy(data, &QZMedal::soulIsn)}) {
        if (!item) continue;
        bonus.hp += BonusOf(base.hp, item->allStateBase.maxHp);
        bonus.attack += BonusOf(base.attack, item->allStateBase.attack);
        bonus.defence += BonusOf(base.defence, item->allStateBase.defence);
        // Critical is added as it stands, while the other three are ratios of the medal's base
        // value.
        bonus.critical += item->allStateBase.critical;
    }
    stats->SetHPValue(base.hp, bonus.hp);
    stats->SetAttackValue(base.attack, bonus.attack);
    stats->SetDefenseValue(base.defence, bonus.defence);
    stats->SetCriticalValue(base.critical, bonus.critical);
}

void EquippedItem::Set(RecordRef data) {
    // Both are kept: the medal for a later refresh, the item record as the argument of onClick.
    m_medal = data;
    m_item = ShowItem(*this, WornBy(data, &QZMedal::equipIsn));
}

// Looks the slot up again through the kept medal, so a change of equipment appears without a new
// record. Before the first Set there is nothing to refresh.
void EquippedItem::OnUpdateMyItems() {
    if (m_medal) Set(m_medal);
}

void EquippedSoul::Set(RecordRef data) {
    // For a medal of another owner the cell still gets an empty record instead of being skipped.
    ShowItem(*this, IsMine(data) ? WornBy(data, &QZMedal::soulIsn) : nullptr);
}

void MedalShowOrHide::Set(RecordRef data) {
    if (IsMine(data)) return ShowFor(MedalKind::MyMedal);
    ShowFor(dynamic_cast<const FriendMedalData*>(data.get()) ? MedalKind::FriendMedal : MedalKind::None);
}

void MedalInfo::Set(RecordRef data) {
    m_medalData = data;
    const QZMedalData* medal = IsMine(data) ? ShownMedal(data) : nullptr;
    // The button stays for a null record, but goes for a medal at its highest level and for one
    // that isn't the player's.
    Show(addExpButton, showAddExpButton && (!data || (medal && !medal->IsMaxLevel())));
    Show(changeCharacterName, IsMine(data));
    Show(unknownName, isUnknownMedal);
    Show(characterName, !isUnknownMedal);
    Show(levelAndExp, !isUnknownMedal && showLevelAndExp);
}

void MedalInfo::OnClickAddExp() {
    if (m_medalData) engine::AsyncStepExecutor::Start(InventoryAddExpPopup::OpenMine(m_medalData->UniqueID()));
}

void MedalInfoPrefabParts::OnShowLevelAndExpToggle(bool isOn) {
    if (showAddExpButton && PartsComponent()) PartsComponent()->OnShowLevelAndExpToggle(isOn);
}

bool MedalInfoPrefabParts::OnCreateParts() {
    // The part's own default is true and the template's is false, so the template's value has to
    // be copied when the part is created.
    PartsComponent()->showAddExpButton = showAddExpButton;
    return true;
}

} // namespace game::Parts::Medals
