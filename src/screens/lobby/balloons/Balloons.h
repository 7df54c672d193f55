/// The speech balloons over the lobby: the name of a thing, the guide's hint, and what an avatar's player has to say.
#pragma once

#include "core/CustomEventManager.h"
#include "core/util/DeltaImp.h"
#include "engine/canvas/widgets/Pointer.h"
#include "engine/math/Curve.h"
#include "net/http/Listening.h"
#include "screens/lobby/balloons/LobbyNewMarkUpdater.h"
#include "ui/framework/views/ViewController.h"

namespace engine {
class Button;
class CanvasGroup;
class CanvasRect;
class ClipPlayer;
} // namespace engine

namespace game {

class GuideItem;
class LocalizeText;
class MUFollowWorldTransform;
class MUHideByCameraType;

/// Gives `to` the OpenViewController and the OpenScene of `from`, with their settings. Gives the last copy, if any.
engine::Ref<engine::Component> CopyOpenControllers(const engine::GameObject& from, engine::GameObject& to);

class ObjectTooltipBalloonUI : public ViewControllerInGame, public engine::IPointerClick {
    ENGINE_CLASS(ObjectTooltipBalloonUI, ViewControllerInGame)

public:
    /// For the rig's camera, which must be there.
    static engine::Vector3 InViewport(const engine::GameObject& object);
    /// The curve runs from 0, in the middle of the screen, to 1 at `wakeDistance` to either side and beyond.
    static float CentreFade(const engine::Vector3& viewportPos, float wakeDistance, const engine::Curve& alphaCurve);

    void SetInfo(engine::GameObject& attachTrans, const engine::Vector2& offset, const std::string& stringID,
                 NEWMARK_TYPE newMarkType);
    /// A click on the balloon opens what the object opens.
    void SearchOpenController(const engine::GameObject& attachTrans);
    /// False while the lobby isn't drawn, takes no touches, or is in a close-up.
    virtual bool IsVisibleCheck();

    float alpha() const;
    /// A balloon moves and takes touches only while it can be seen.
    void SetAlpha(float alpha);
    /// Lets the bubble lean towards the middle of the screen, clear of the buttons at either side.
    void Lean(const engine::Vector3& viewportPos);

    void OnPointerClick(const engine::PointerEvent& event) override;

protected:
    void OnCreate() override;

    engine::Ref<LocalizeText> contentsText;

private:
    void FindParts();

    engine::Ref<engine::CanvasRect> bubble;

    engine::Ref<engine::ClipPlayer> aniBase;
    engine::Ref<MUFollowWorldTransform> followBase;
    engine::Ref<engine::CanvasGroup> groupBase;
    engine::Ref<engine::Component> openController;
    engine::Ref<LobbyNewMarkUpdater> newmarkUpdater;
    engine::Ref<MUHideByCameraType> hideCamBase;
};

/// The guide's hint, with a button that leads where it points.
class HushelTooltipBalloonUI : public ObjectTooltipBalloonUI, public IEventListener {
    ENGINE_CLASS(HushelTooltipBalloonUI, ObjectTooltipBalloonUI)

public:
    /// Follows the first unit of that trigger group.
    void SetAttachActorID(std::int32_t groupID);
    void RefreshGuideItem();
    void OnClickOpenUI();
    bool IsVisibleCheck() override;

protected:
    void OnViewCreate() override;
    void OnViewDestroy() override;
    void OnFrame() override;

private:
    void OnLobbyViewWillAppear() { RefreshGuideItem(); }

    engine::Vector2 pivotOffset;
    float wakeDistance = 0.1f;
    engine::Curve alphaCurve = {{0.0f, 1.0f}, {1.0f, 0.0f}};
    engine::Ref<engine::Button> btnLink;

    engine::Ref<engine::GameObject> attachedTrans;
    std::shared_ptr<GuideItem> currentItem;
};

/// The introduction of the lobby's owner. It shows for some seconds when it is asked to.
class UserCharacterTooltipBalloonUI : public Listening<ObjectTooltipBalloonUI> {
    ENGINE_CLASS(UserCharacterTooltipBalloonUI, Listening<ObjectTooltipBalloonUI>)

public:
    /// Follows the first unit of that trigger group.
    void SetTargetActorID(std::int32_t groupID);
    /// True starts its time anew; false does nothing.
    void SetShowBalloon(bool show);
    bool UpdateBalloon() const { return _updateBalloon; }
    /// False hides it and ends its time.
    void SetUpdateBalloon(bool update);
    /// An empty one shows a greeting.
    void SetUserMessage(const std::string& message);
    void OnClickBalloon();

protected:
    void OnViewCreate() override;
    void OnFrame() override;

private:
    float AdvanceAlpha();
    void OnRecvChangeUserIntroMessage();

    engine::Vector3 offset;
    engine::Curve alphaCurve = {{0.0f, 1.0f}, {1.0f, 0.0f}}; // by the seconds that are left of its fading, from 1
    engine::Ref<engine::CanvasGroup> canvasGroup;

    DeltaImp deltaImp = DeltaImp::zero();
    float alphaTick = 0.0f;
    bool _updateBalloon = false;
    bool isMyMsg = false;
};

} // namespace game
