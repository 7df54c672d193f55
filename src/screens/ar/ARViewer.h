/// Stands the stage on a real table: the phone's picture is drawn behind it, the game's camera follows the phone, and
/// the player moves, turns and scales the stage with the fingers. A stage's triggers start and pause it.
///
/// The camera hangs below the two roots, so whatever happens to them happens to the stage the other way round.
#pragma once

#include "camera/input/InputHandler.h"
#include "screens/ar/IARManager.h"

namespace game {

class ARViewer : public ComponentEx {
    ENGINE_CLASS(ARViewer, ComponentEx)

public:
    static constexpr const char* AssetPath = "Assets/Resources/Etc/AR/ARViewer.prefab";

    /// The one that was made last.
    static engine::Ref<ARViewer> Instance() { return s_instance; }
    static bool IsPlaying() { return s_instance && s_instance->Owner().IsActive(); }

    void Caching();
    engine::Routine CachingAsync();
    /// Takes the camera over, and begins to look for a surface.
    void Init(const engine::Ref<engine::Camera>& target);
    /// Gives the camera and the stage back as they were.
    void Pause();
    /// Ends the session and the touches.
    void Stop();
    /// Looks for a surface anew.
    void ReRecognizing();
    /// The answer to OnInterruptARSession: tracks again, and a moment later pauses the game until the stage is placed.
    void ProcessingInterrupt();

    bool IsDetectPlane() const { return (arManager && arManager->IsDetectPlane()) || isTestSkip; }
    /// The player has placed the stage, and the game may run.
    bool IsReady() const { return IsDetectPlane() && isReady; }
    bool IsActivePlaneObject() const { return findingObject && findingObject->IsActiveSelf(); }
    int GetPointCount() const { return arManager ? arManager->GetPointCount() : 0; }
    int GetPlaneCount() const { return arManager ? arManager->GetPlaneCount() : 0; }
    /// Whether it has lost the room while the game ran, and the stage's time scale from before that.
    bool IsInterrupted() const { return isInterrupted; }
    float ReserveRootTimescale() const { return reserveRootTimescale; }

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    struct LocalPlace {
        engine::Vector3 position;
        engine::Quaternion rotation;
        engine::Vector3 scale = engine::Vector3::One();

        static LocalPlace Of(const engine::GameObject& object);
        void GiveTo(engine::GameObject& object) const;
    };

    void StartSession();
    void DetectPlaneListener();
    engine::Routine OfferPlane();
    void PlayGameMode();
    bool ProcessInterruptionEnd();
    engine::Routine PauseAfter(float seconds);
    void GamePause(bool pause);
    void ShowFocusSquare(bool show);
    void ReturnRig();

    void OnDraggingStart(DragInfo drag);
    void OnDragging(DragInfo drag);
    void OnDraggingEnd(DragInfo drag);
    void Pinch(const DragInfo& first, const DragInfo& second);
    void Drag(const DragInfo& drag);

    static inline engine::Ref<ARViewer> s_instance;

    engine::TrackingAlignment startAlignment = engine::TrackingAlignment::Gravity;
    engine::PlaneDetection planeDetection = engine::PlaneDetection::Horizontal;
    bool getPointCloud = true;
    bool enableLightEstimation = true;
    engine::Ref<engine::GameObject> objectRoot;   // is turned and scaled
    engine::Ref<engine::GameObject> mapTransform; // is moved; the camera hangs below it
    bool isTestSkip = false;                      // a surface counts as found

    IARManager* arManager = nullptr; // on the same object; null without one
    engine::Ref<engine::Camera> mapCamera;
    bool isReady = false;
    bool isInterrupted = false;
    bool isInterruptionEnd = false;
    float reserveRootTimescale = 1.0f;
    engine::AssetRef<engine::GameObject> findingPrefab; // the focus square
    engine::Ref<engine::GameObject> findingObject;
    std::vector<DragInfo> pinchList; // in the order in which the fingers came
    bool pickCollider = false;       // one finger moves the stage instead of turning it
    engine::RoutineHandle m_offering;
    engine::RoutineHandle m_delayedPause;

    engine::Ref<engine::GameObject> oriCameraParent;
    LocalPlace oriCamera;
    LocalPlace oriMapTransform;
    LocalPlace oriObjectRoot;
    std::uint32_t oriCameraCullingMask = 0;
};

} // namespace game
