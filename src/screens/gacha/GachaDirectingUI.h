/// The buttons and results that lie over the scene of a draw.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

enum class GachaDirectingType : std::int32_t { OneGacha = 1, ChainGacha = 11, CoinGacha = 21 };

// TODO: its buttons, and the steps of the draw.
class GachaDirectingUI : public ViewControllerInMain {
    ENGINE_CLASS(GachaDirectingUI, ViewControllerInMain)

public:
    /// The callback gets the opened view, or an absent one when it can't be made.
    static engine::Routine Open(std::function<void(engine::Ref<GachaDirectingUI>)> openCallback);
    using ViewControllerInMain::Open;
};

} // namespace game
