/// Reads the rule tables, which have one row for each member of an enumeration. A member without a row has the answers
/// that an empty row would give; texts then have no data().
#pragma once

#include "tables/rows/ItemRows.h"
#include "tables/rows/RewardRows.h"
#include "tables/rows/StageRows.h"
#include "tables/rows/StageRuleRows.h"

namespace game {

namespace THChapterTypeRuleTestGetter {

const THChapterTypeRule* GetItem(TableEnum::ChapterType chapterType);
/// Day without a row.
TableEnum::WorldMode GetWorldMode(TableEnum::ChapterType chapterType);
int32_t GetViewType(TableEnum::ChapterType chapterType);
bool GetShowWhenLocked(TableEnum::ChapterType chapterType);

} // namespace THChapterTypeRuleTestGetter

namespace THStageDeckSaveGetter {

TableEnum::StageDeck GetDeckType(TableEnum::StageType stageType);
TableEnum::StageVersus GetVersusType(TableEnum::StageType stageType);

} // namespace THStageDeckSaveGetter

/// Takes a single state, not a set of them.
namespace THLockStateRuleTestGetter {

const THLockStateRuleTest* GetItem(TableEnum::LockState_Test lockState);
TableEnum::LockState_Test GetLockState(TableEnum::LockState_Test lockState);
std::string_view GetTitle(TableEnum::LockState_Test lockState);
std::string_view GetBulletSpriteAtlasName(TableEnum::LockState_Test lockState);
std::string_view GetBulletSpriteName(TableEnum::LockState_Test lockState);

} // namespace THLockStateRuleTestGetter

namespace THObtainTypeRuleTestGetter {

const THObtainTypeRuleTest* GetItem(TableEnum::ObtainType obtainType);
TableEnum::ObtainType GetObtainType(TableEnum::ObtainType obtainType);
bool GetShowGoButton(TableEnum::ObtainType obtainType);
std::string_view GetBackgroundSpriteAtlasName(TableEnum::ObtainType obtainType);
std::string_view GetBackgroundSpriteName(TableEnum::ObtainType obtainType);
std::string_view GetScene(TableEnum::ObtainType obtainType);
std::string_view GetUI(TableEnum::ObtainType obtainType);
std::string_view GetDeepLink(TableEnum::ObtainType obtainType);

} // namespace THObtainTypeRuleTestGetter

} // namespace game
