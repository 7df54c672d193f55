/*
 * Gathers the class tables of the table asset and of the row types and hands them to the engine in
 * one call. Each row type goes through Complete, which compares the row size worked out from its
 * class table with the size of the C++ struct and gives the table's address only if the two agree.
 * A disagreement throws while the list is still being built, so Register isn't reached and this
 * call registers nothing. GTableDataAsset goes into the list directly, without that comparison.
 */
#include "engine/base/Error.h"
#include "tables/GTableDataAsset.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/DialogRows.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/LobbyRows.h"
#include "tables/rows/PartsAndConfigRows.h"
#include "tables/rows/PvpRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/RewardRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/rows/SimulationRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/SpecialModeRows.h"
#include "tables/rows/StageRows.h"
#include "tables/rows/StageRuleRows.h"
#include "tables/rows/TextRows.h"

namespace game {

namespace {

/// A column that a class table leaves out would be one that is never filled.
template <TableRow Row>
const engine::ClassTable* Complete() {
    // Only the two totals are compared; the order and the types of the columns don't enter into
    // it. If a row's struct takes 16 bytes and its class table accounts for 12, then 12 != 16 and
    // the row type is turned down by name. A column added at the end of a struct therefore has to
    // be added to its class table as well, or this throws as soon as the classes are registered.
    if (RowLayout(Row::Class()).rowSize() != sizeof(Row))
        throw engine::Error(std::string("the last columns of ") + Row::Class().name + " stand in no class table");
    // The address is taken of what Class() refers to, not of a copy, and the pointer leaves this
    // function. The class table must therefore live on after the call.
    return &Row::Class();
}

} // namespace

// A row type is registered here only if it has a line in the list, so a new one needs its header
// included above and a Complete line under that header's name. The error from Complete isn't
// caught and reaches the caller. The function keeps no state: a second call checks the rows again
// and calls Register again.
void RegisterTableClasses() {
    // Braced initialisers are evaluated from left to right. The first row type that fails is
    // therefore the one the error names, and those after it aren't looked at until it is put
    // right.
    const engine::ClassTable* const classes[] = {
        &GTableDataAsset::Class(),
        // CharacterRows
        Complete<THCharList>(),
        Complete<THActorTable>(),
        Complete<THPlayerCharList>(),
        Complete<THStatus>(),
        Complete<THLevelUp>(),
        Complete<THRankUp>(),
        Complete<THCharFusion>(),
        Complete<THCharEquip>(),
        Complete<THRavokMedal>(),
        Complete<THSummonTable>(),
        Complete<THUserAITable>(),
        // SkillRows
        Complete<THCharSkill>(),
        Complete<THConditionSkill>(),
        Complete<THSkillAbility>(),
        Complete<THAbilityList>(),
        Complete<THFixedTermAbility>(),
        // PartsAndConfigRows
        Complete<THPartsTable>(),
        Complete<THPartsVariableTable>(),
        Complete<THRandomOption>(),
        Complete<THGameConfig>(),
        // StageRows
        Complete<THWorldTable>(),
        Complete<THChapterTable>(),
        Complete<THChapterTypeRule>(),
        Complete<THAreaTable>(),
        Complete<THStageTable>(),
        Complete<THStageList>(),
        Complete<THStageInfo>(),
        // StageRuleRows
        Complete<THStageBalance>(),
        Complete<THStageAttributeEffect>(),
        Complete<THStageDeckSave>(),
        Complete<THStageObtain>(),
        Complete<THStageRepeat>(),
        Complete<THContinue>(),
        // SpecialModeRows
        Complete<THWantedGroup>(),
        Complete<THWantedItem>(),
        Complete<THMurrowTrainSetList>(),
        // PvpRows
        Complete<THTier>(),
        Complete<THLeaderboard>(),
        Complete<THPvpDummy>(),
        Complete<THPvpMatch>(),
        Complete<THPvpNpc>(),
        Complete<THPvpReward>(),
        Complete<THTierPoint>(),
        // ItemRows
        Complete<THItemList>(),
        Complete<THInvenExtend>(),
        Complete<THNoticeCoinList>(),
        Complete<THLockStateRuleTest>(),
        // ShopRows
        Complete<THShop>(),
        Complete<THShopBonus>(),
        Complete<THPackage>(),
        Complete<THRandomPick>(),
        Complete<THRandomPickEffect>(),
        Complete<THRandomPickNotice>(),
        // RewardRows
        Complete<THRewardGroup>(),
        Complete<THRewardList>(),
        Complete<THObtain>(),
        Complete<THObtainTypeRuleTest>(),
        // QuestRows
        Complete<THQuestList>(),
        Complete<THQuestRepeat>(),
        Complete<THGoalTable>(),
        Complete<THTutorial>(),
        Complete<THPassGrade>(),
        // EventRows
        Complete<THEventBanner>(),
        Complete<THEventLog>(),
        Complete<THEventRewardList>(),
        Complete<THLoginBonus>(),
        Complete<THTermService>(),
        Complete<THTrophyTable>(),
        Complete<THFunnelLog>(),
        // LobbyRows
        Complete<THUserFrame>(),
        Complete<THUserLevel>(),
        Complete<THUserTagFilter>(),
        Complete<THLobbyDecoTable>(),
        Complete<THLobbyInteract>(),
        Complete<THBgmDecoTable>(),
        // DialogRows
        Complete<THDialog>(),
        Complete<THDialogGroup>(),
        Complete<THDialogLibrary>(),
        Complete<THCutSceneTable>(),
        Complete<THHushelMessage>(),
        Complete<THLoadingTip>(),
        Complete<THGeneralPage>(),
        Complete<THLegendaryPage>(),
        // SimulationRows
        Complete<THsimulationTestData>(),
        Complete<THsimulationTestGroup>(),
        Complete<THsimulationSetBattleTeam>(),
        Complete<THsimulationCharSet>(),
        Complete<THsimulationEquipList>(),
        Complete<THsimulationStageData>(),
        // TextRows
        Complete<THStringTable>(),
        Complete<THStringTable_New>(),
        Complete<THPushString>(),
        Complete<THBanWords>(),
        Complete<THKanjiWords>(),
    };
    // By now each Complete above has returned, so the list has no row type of the wrong size. The
    // array itself ends with this function, while the class tables it points to don't depend on
    // it.
    engine::Classes::Register(classes);
}

} // namespace game
