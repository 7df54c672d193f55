// How medals grow: their level, their rank, their skills, and fusion.

#include "engine/base/TextCase.h"
#include "net/packets/MedalPackets.h"
#include "records/server/ListForms.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Medals.h"
#include "state/inventory/QZItem.h"
#include "state/inventory/QZMedal.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"

namespace standin {

using namespace game;

namespace {

using ItemType = TableEnum::ItemType;
using Fact = TableEnum::goalValueType;

/// The first row that matches; refuses without one.
template <TableRow Row>
const Row& FirstRow(const Call& call, std::predicate<const Row&> auto matches) {
    const std::vector<const Row*> rows = call.tables.Where<Row>(matches);
    Require(!rows.empty());
    return *rows.front();
}

MedalInfo SpendAsMaterial(Call& call, std::int64_t materialNo, const MedalInfo& target) {
    Require(materialNo != target.medalNo);
    return SpendMedal(call, materialNo);
}

/// Gives the row of what was spent, which must be of that type, and not be reserved for another character.
const THItemList& SpendOn(Call& call, const MedalInfo& target, ItemType type, ListForms::NumberPair stackAndCount) {
    const THItemList& item = call.RowOf<THItemList>(call.Item(stackAndCount.first).itemID);
    Require(item.itemType == type && (item.privateCharID == 0 || item.privateCharID == target.fennikID));
    SpendItem(call, stackAndCount.first, stackAndCount.second);
    return item;
}

// Level

std::shared_ptr<MedalInfo> Feed(Call& call, std::int64_t medalNo, std::int64_t experience) {
    MedalInfo& medal = call.Medal(medalNo);
    Require(medal.lv < MaxLevelOf(call, medal));
    GrantMedalExperience(call, medal, experience);
    call.Count(Call::Goal::COUNT_QZ_GROWTH, 1, {{Fact::CharacterID, medal.fennikID}});
    return std::make_shared<MedalInfo>(medal);
}

void FennikLevelUp(Call& call, const FennikLevelUpRequest& request, FennikLevelUpResponse& reply) {
    const MedalInfo target = call.Medal(request.targetFennik);
    const std::vector<std::int64_t> materials = ListForms::ReadIdList(request.materialFennikList);
    Require(!materials.empty());
    std::int64_t experience = 0;
    for (const std::int64_t materialNo : materials) {
        const MedalInfo food = SpendAsMaterial(call, materialNo, target);
        const THLevelUp& value = FirstRow<THLevelUp>(call, [&](const THLevelUp& row) {
            return row.rank == food.bRank && row.rankUp == food.rank && row.level == food.lv;
        });
        call.Pay(WealthType::Gold, value.goldCount);
        experience += value.exp;
    }
    reply.medal = Feed(call, target.medalNo, experience);
}

void ExpUpFennikByItem(Call& call, const ExpUpFennikByItemRequest& request, ExpUpFennikByItemResponse& reply) {
    const MedalInfo target = call.Medal(request.medalNo);
    const std::vector<ListForms::NumberPair> stacks = ListForms::ReadPairList(request.items);
    Require(!stacks.empty());
    std::int64_t experience = 0;
    for (const ListForms::NumberPair& stack : stacks)
        experience += SpendOn(call, target, ItemType::Char_Exp, stack).useValue * stack.second;
    reply.medal = Feed(call, target.medalNo, experience);
}

// Rank

void RankUpFennik(Call& call, const RankUpRequest& request, RankUpResponse& reply) {
    const MedalInfo target = call.Medal(request.medalNo);
    const THRankUp& rule = FirstRow<THRankUp>(
        call, [&](const THRankUp& row) { return row.charID == target.fennikID && row.rank == target.rank; });
    Require(target.lv >= MaxLevelOf(call, target));
    std::int64_t count = 0;
    for (const std::int64_t materialNo : ListForms::ReadIdList(request.delMedals)) {
        Require(SpendAsMaterial(call, materialNo, target).rank == rule.materialRank);
        ++count;
    }
    for (const ListForms::NumberPair& stack : ListForms::ReadPairList(request.items)) {
        Require(SpendOn(call, target, ItemType::Char_Rankup, stack).grade == rule.materialRank);
        count += stack.second;
    }
    Require(count == rule.materialQty);
    call.Pay(WealthType::Gold, rule.price);

    MedalInfo& medal = call.Medal(target.medalNo);
    ++medal.rank;
    call.Count(Call::Goal::COUNT_RANK_UP, 1, {{Fact::Rank, medal.rank}, {Fact::CharacterID, medal.fennikID}});
    reply.medal = std::make_shared<MedalInfo>(medal);
}

// Skills

/// Raises one of the skills that can rise, each as likely as the others.
std::shared_ptr<MedalInfo> RaiseSkill(Call& call, std::int64_t medalNo) {
    MedalInfo& medal = call.Medal(medalNo);
    std::vector<std::int32_t> skills = ListForms::ReadDottedNumbers(medal.skills);
    const auto steps = call.tables.Where<THCharSkill>([&](const THCharSkill& row) {
        const auto slot = static_cast<std::size_t>(row.skillType);
        if (row.skillType > TableEnum::SkillType::Tag || slot >= skills.size()) return false;
        const THCharSkill* known = call.tables.Find<THCharSkill>(skills[slot]);
        return known && row.skillGroupID == known->skillGroupID && row.skillLevel == known->skillLevel + 1;
    });
    Require(!steps.empty());
    const THCharSkill& step =
        *steps[static_cast<std::size_t>(call.world.random.Range(0, static_cast<std::int32_t>(steps.size())))];
    skills[static_cast<std::size_t>(step.skillType)] = step.key;
    medal.skills = ListForms::DottedNumbers(skills);
    ++medal.skillp;
    call.Count(Call::Goal::COUNT_SKILL_LV, 1,
               {{Fact::SkillLevel, step.skillLevel}, {Fact::CharacterID, medal.fennikID}});
    return std::make_shared<MedalInfo>(medal);
}

void SkillUpFennik(Call& call, const SkillUpFennikRequest& request, SkillUpFennikResponse& reply) {
    const MedalInfo target = call.Medal(request.medalNo);
    Require(SpendAsMaterial(call, request.delMedal, target).fennikID == target.fennikID);
    call.Pay(WealthType::Gold,
             call.tables.Setting("CHAR_" + QZMedal::GetRankString(target.bRank) + "_RANK_SKILL_LVUP_PRICE"));
    reply.medal = RaiseSkill(call, target.medalNo);
    reply.delMedal = request.delMedal;
}

void SkillUpFennikByItem(Call& call, const SkillUpFennikByItemRequest& request, SkillUpFennikByItemResponse& reply) {
    const std::vector<ListForms::NumberPair> books = ListForms::ReadPairList(request.items);
    Require(books.size() == 1 && books.front().second == 1);
    SpendOn(call, call.Medal(request.medalNo), ItemType::Char_Skill_Lvup, books.front());
    call.Pay(WealthType::Gold, call.tables.Setting("CHAR_SKILL_BOOK_LVUP_PRICE"));
    reply.medal = RaiseSkill(call, request.medalNo);
}

// Fusion

/// What a recipe calls the material: a character, a group of equipment, or an item.
std::int32_t MaterialIDOf(Call& call, ItemType type, std::int64_t materialNo) {
    if (type == ItemType::Char) return call.Medal(materialNo).fennikID;
    const THItemList& item = call.RowOf<THItemList>(call.Item(materialNo).itemID);
    return QZItem::IsEquipItemType(type) ? item.itemGroup : item.key;
}

void FusionFennik(Call& call, const FusionRequest& request, FusionResponse& reply) {
    reply.delItems = engine::NullableList<std::int64_t>::Empty();
    const auto spendMedal = [&](std::int64_t medalNo) {
        const MedalInfo spent = SpendMedal(call, medalNo);
        for (const std::int64_t worn : {spent.eSlot, spent.sSlot})
            if (worn != 0) reply.delItems.push_back(worn);
        return spent;
    };
    const MedalInfo base = spendMedal(request.baseMedalNo);
    const std::string rankName = engine::ToUpper(engine::EnumText(static_cast<TableEnum::RANK>(base.rank)));
    Require(base.rank != base.bRank ||
            base.lv >= call.tables.Setting("CHAR_FUSION_" + rankName + "_CONDITION_LEVEL", INT32_MAX));

    const auto type = static_cast<ItemType>(request.materialType);
    const std::int32_t materialID = MaterialIDOf(call, type, request.materialNo);
    const THCharFusion& recipe = FirstRow<THCharFusion>(call, [&](const THCharFusion& row) {
        return row.fusionType == request.fusionType && row.baseCharID == base.fennikID &&
               row.materialID == materialID && row.materialType == request.materialType &&
               row.materialValue == request.materialVal;
    });
    if (type == ItemType::Char) {
        const MedalInfo material = spendMedal(request.materialNo);
        Require(material.rank > material.bRank || material.lv >= recipe.materialValue);
    } else {
        reply.materialRemainCnt =
            SpendItem(call, request.materialNo, type == ItemType::Char_Exp ? recipe.materialValue : 1);
    }

    const bool isNew = std::ranges::count(call.account().collectedMedals, recipe.fusionCharID) == 0;
    call.Grant(ItemType::Char, recipe.fusionCharID, 1);
    reply.medal = std::make_shared<MedalInfo>(call.account().medals.back());
    reply.reward = std::make_shared<RewardInfo>(RewardInfo{.isn = reply.medal->medalNo,
                                                           .itemID = recipe.fusionCharID,
                                                           .qty = 1,
                                                           .itemType = ItemType::Char,
                                                           .newYN = isNew});
    reply.baseMedalNo = request.baseMedalNo;
    reply.materialType = request.materialType;
    reply.materialNo = request.materialNo;
}

} // namespace

void AddGrowthHandlers(Handlers& handlers) {
    handlers.Add(FennikLevelUp);
    handlers.Add(ExpUpFennikByItem);
    handlers.Add(RankUpFennik);
    handlers.Add(SkillUpFennik);
    handlers.Add(SkillUpFennikByItem);
    handlers.Add(FusionFennik);
}

} // namespace standin
