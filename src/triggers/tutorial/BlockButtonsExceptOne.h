/// An overlay that leaves the player one button to press. The press closes it, and is then passed on to the button.
#pragma once

#include "triggers/tutorial/FocusUIBase.h"

namespace engine {
class Button;
}

namespace game {

/// Lets a button be found by a tag.
class BlockButtonsExceptOneComponent : public ComponentEx {
    ENGINE_CLASS(BlockButtonsExceptOneComponent, ComponentEx)

public:
    const std::string& ButtonTag() const { return buttonTag; }
    /// The first one on its object or below it.
    const engine::Ref<engine::Button>& TargetButton() const { return targetButton; }

protected:
    void OnCreate() override;

private:
    std::string buttonTag;
    engine::Ref<engine::Button> targetButton;
};

class BlockButtonsExceptOne : public FocusUIBase {
    ENGINE_CLASS(BlockButtonsExceptOne, FocusUIBase)

public:
    using Callback = ActionWith<engine::Ref<BlockButtonsExceptOne>>;

    struct Options {
        std::int32_t marginWidth = 0;
        std::int32_t marginHeight = 0;
        EffectType effectType = EffectType::Square;
        float arrowAngle = 0.0f;
        engine::Vector2 offset = {};
        bool blockEvent = false; ///< the press isn't passed on
    };

    using FocusUIBase::Open;
    /// Absent without a button, and when the view can't be made. `closeCallback` runs once it has disappeared, whoever
    /// closed it, and before the button is pressed. `targetBlockRoot` is lifted over the dimming in the button's place.
    static engine::Ref<BlockButtonsExceptOne> Open(const engine::Ref<engine::Button>& button, const Options& options,
                                                   Callback closeCallback = {},
                                                   const engine::Ref<engine::GameObject>& targetBlockRoot = nullptr);
    /// Loads the view over frames.
    static engine::Routine OpenAndWait(engine::Ref<engine::Button> button, Options options, Callback openCallback,
                                       Callback closeCallback);
    /// For the first active button with the tag; opens nothing without one.
    static engine::Routine OpenAndWait(std::string buttonTag, Options options, Callback openCallback);

    float GetWidth() const override { return Base::GetWidth() + static_cast<float>(marginWidth); }
    float GetHeight() const override { return Base::GetHeight() + static_cast<float>(marginHeight); }

    /// For the touch area in the frame.
    void OnClick() { Close(Tween::No); }

protected:
    const engine::CanvasRect& Frame() const override { return *root; }
    void OnViewCreate() override;
    void OnViewWillAppear(bool first) override;
    void OnViewWillDisappear(bool last) override;
    void OnViewDidDisappear(bool last) override;
    void OnFrame() override;

private:
    bool SetButton(const engine::Ref<engine::Button>& button, const Options& options, Callback onClose,
                   const engine::Ref<engine::GameObject>& targetBlockRoot);
    void LiftTarget() { m_lifted.Lift(m_blockRoot, canvas->SortingOrder() - 1); }
    void PassPressOn() const;

    engine::Ref<engine::CanvasRect> root; // the frame
    engine::Ref<engine::Image> backImage;
    std::int32_t marginWidth = 0;
    std::int32_t marginHeight = 0;
    engine::Ref<MUEffect> touchEffectBase; // the arrow

    engine::Ref<engine::Canvas> canvas;
    engine::Ref<engine::Button> targetButton;
    engine::Vector3 offset;
    bool blockEvent = false;
    Callback closeCallback;
    engine::Ref<engine::GameObject> m_blockRoot;
};

} // namespace game
