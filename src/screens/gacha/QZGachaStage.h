/// The stage on which the gacha's machine stands and a draw is shown.
#pragma once

#include "battle/stage/QZStage.h"

namespace game {

struct BuyGoodsResponse;

class QZGachaStage : public QZStage {
    ENGINE_CLASS(QZGachaStage, QZStage)

public:
    // TODO: make and take down the show of a draw.
    void CreateGachaDirecting(std::int32_t goodsID, const BuyGoodsResponse& response) {}
    void DestroyGachaDirecting() {}
};

} // namespace game
