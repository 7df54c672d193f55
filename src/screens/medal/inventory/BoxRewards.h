/// How the popups of boxes end.
#pragma once

#include "records/server/ServerRecord.h"
#include "ui/framework/views/ViewController.h"

namespace game {

struct RewardInfo;

/// Shows what was in the box. When the player has seen it, the new things get their marks and the box's popup closes.
void ShowBoxRewards(const engine::Ref<ViewController>& boxPopup, const RecordList<RewardInfo>& rewards);

} // namespace game
