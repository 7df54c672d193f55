/// What the panels ask of a record before it may be a material.
#pragma once

#include "records/medals/MedalData.h"

#include <span>

namespace game {

/// Whether a check that refuses tells the player why.
enum class ShowAlert { No, Yes };

namespace MaterialChecks {

/// Always false.
bool Refuse(ShowAlert alert, std::string_view textID);

/// Absent for anything but the record of a medal that the player still owns.
engine::Ref<QZMedal> OwnedMedalOf(const BaseItemData* record);
/// Null for anything but the record of a medal, and once the player no longer owns that.
const QZMedalData* MedalOf(const BaseItemData* record);

/// Whether the medal is neither locked nor in use.
bool MaySpendMedal(const engine::Ref<QZMedal>& medal, ShowAlert alert);
/// The player owns the item, and it isn't reserved for another character.
bool MayUseItemOn(const BaseItemData& item, const BaseItemData& medal, ShowAlert alert);

bool HasThemeMedal(std::span<const std::shared_ptr<BaseItemData>> materials);

} // namespace MaterialChecks

} // namespace game
