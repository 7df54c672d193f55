/*
 * Makes up sensor readings from touches and keys and hands them to Gyroscope, Accelerometer,
 * CameraFeed and WorldTracking. One global record holds the mode and the state of the pretended
 * phone. SetMode puts the camera, the readings and the tracking session in place or takes them
 * away, and the callback that Join registers refreshes them at the input point of a frame unless
 * the mode is Off. That callback reads touches and keys, so Input has to have settled its frame
 * before. The room is painted from a formula, without a picture file.
 */
#include "engine/input/PretendDevice.h"

#include "engine/draw/device/Screen.h"
#include "engine/input/Accelerometer.h"
#include "engine/input/CameraFeed.h"
#include "engine/input/Gyroscope.h"
#include "engine/input/Input.h"
#include "engine/input/WorldTracking.h"
#include "engine/math/Scalar.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"

namespace engine {

namespace {

/// A wall with a window, over the boards of a table. The point goes from 0 to 1, from the lower left.
Color RoomAt(Vector2 point) {
    constexpr float Edge = 0.66f;
    if (point.y < Edge) {
        // Edge keeps the divisor at 0.59 or more. Depth grows from 0.8 at the bottom to about 1.7
        // at the wall, which makes the boards narrow with distance.
        const float depth = 1.0f / (1.25f - point.y);
        const float across = (point.x - 0.5f) * depth * 4.0f + 0.5f;
        const float grain = 0.03f * std::sin(std::floor(across) * 7.0f + across * 40.0f + std::sin(depth * 5.0f));
        // Zero where `across` is a whole number, so a dark line runs between boards; it fades out
        // within a thirtieth of a board.
        const float seam = Clamp01(std::abs(Repeat(across + 0.5f, 1.0f) - 0.5f) * 30.0f);
        // Scaling a colour scales its alpha too, so alpha is put back to 1.
        return (Color(0.8f, 0.6f, 0.4f) * (0.68f + 0.22f * seam + 0.2f * point.y + grain)).WithAlpha(1.0f);
    }
    const Vector2 inWindow = {std::abs(point.x - 0.62f), std::abs(point.y - 0.86f)};
    // Above 0 it is outside the glass, and up to 0.025 it is the frame. The factor 1.8 makes the
    // frame about equally thick on all sides of a 360 by 640 picture: 9 pixels either way.
    const float beyondPane = std::max(inWindow.x - 0.18f, (inWindow.y - 0.13f) * 1.8f);
    if (beyondPane > 0.025f)
        return Lerp(Color(0.72f, 0.76f, 0.72f), Color(0.87f, 0.9f, 0.85f), (point.y - Edge) * 5.0f);
    if (beyondPane > 0.0f || inWindow.x < 0.01f || inWindow.y < 0.005f) return {0.98f, 0.97f, 0.94f};
    return Lerp(Color(0.85f, 0.95f, 1.0f), Color(0.5f, 0.76f, 0.98f), (point.y - 0.73f) * 4.0f);
}

/// `place` says where in the room a point of the picture is.
template <class Place>
Picture PaintRoom(int width, int height, Place place) {
    Picture picture(width, height);
    const Vector2 size = {static_cast<float>(width), static_cast<float>(height)};
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            picture.Set(
                x, y, Color32(RoomAt(place(Vector2{static_cast<float>(x) / size.x, static_cast<float>(y) / size.y}))));
    return picture;
}

/// As in a phone, the sensor lies on its side, and sees more than an upright screen shows.
Picture SeeRoomSideways(int width, int height) {
    // A quarter turn around the middle. The factor 1.8 reaches from -0.4 to 1.4, beyond the room's
    // 0 to 1, which RoomAt can paint as well.
    return PaintRoom(width, height, [](Vector2 point) {
        return Vector2{0.5f + (point.y - 0.5f) * 1.8f, 0.5f - (point.x - 0.5f) * 1.8f};
    });
}

class PretendTracking : public WorldTracking {
public:
    void Run(const TrackingConfiguration& configuration, RunOptions options) override {
        m_configuration = configuration;
        m_isRunning = true;
        // The two options are independent: after a reset alone the time starts over, but a table
        // already found isn't announced again.
        if (options.resetTracking) m_seconds = 0.0f;
        if (options.removeExistingAnchors) m_hasFoundTable = false;
    }
    void Pause() override { m_isRunning = false; }
    // Pitched down by the angle at which Table lies: 0.25 below and 0.4 ahead is about 32 degrees.
    TrackedPose CameraPose() const override { return {{}, Quaternion::Euler(32.0f, 0.0f, 0.0f)}; }
    Matrix4 CameraProjection() const override {
        return Matrix4::Perspective(60.0f, Screen::Size().x / Screen::Size().y, m_nearPlane, m_farPlane);
    }
    Ref<RenderTexture> CameraPicture() override {
        // Painted once and then kept, as the pretended camera never moves.
        if (m_picture) return m_picture;
        m_picture = RenderTexture::Make(360, 640, {.depth = DepthBits::None});
        m_picture->BeginDrawing(); // its frames, once made, would replace the pixels
        m_picture->SetPixels(PaintRoom(m_picture->Width(), m_picture->Height(), std::identity()));
        return m_picture;
    }

    void Step() {
        // Time stands still as well while it is paused or nobody listens, so the search goes on
        // where it stopped.
        if (!m_isRunning || !m_listener) return;
        if (Input::WasPressed(Key::Tab)) {
            m_listener->OnSessionInterrupted();
            return m_listener->OnInterruptionEnded();
        }
        m_seconds += Clock::UnscaledDelta();
        const float progress = Clamp01(m_seconds / SecondsToFindTable);
        TrackedFrame frame;
        // The cloud grows with the search: 30 points after one second, 60 from the second one on.
        // They lie in rows of 8, 2 centimetres apart, starting at Table.
        for (int point = 0; m_configuration.getPointCloud && static_cast<float>(point) < progress * 60.0f; ++point)
            frame.pointCloud.push_back(
                Table + Vector3{static_cast<float>(point % 8), 0.0f, static_cast<float>(point / 8)} * 0.02f);
        m_listener->OnFrameUpdated(frame);
        const bool looksForTables = m_configuration.planeDetection == PlaneDetection::Horizontal ||
                                    m_configuration.planeDetection == PlaneDetection::Both;
        // The exchange comes last, so the flag is set only when the table is really announced. A
        // session that doesn't look for level planes can still find it after a later Run that
        // does.
        if (looksForTables && progress == 1.0f && !std::exchange(m_hasFoundTable, true))
            m_listener->OnAnchorAdded({"Table", {Table, {}}});
    }

private:
    static constexpr float SecondsToFindTable = 2.0f;
    static constexpr Vector3 Table = {0.0f, -0.25f, 0.4f};

    TrackingConfiguration m_configuration;
    bool m_isRunning = false;
    bool m_hasFoundTable = false;
    float m_seconds = 0.0f;
    Ref<RenderTexture> m_picture;
};

// `tracking` is set exactly while the mode isn't Off; the callback relies on this and doesn't
// check for null.
struct PretendPhone {
    PretendDevice::Mode mode = PretendDevice::Mode::Off;
    std::shared_ptr<PretendTracking> tracking;
    Vector2 heading; // degrees to the right, and up
    int joltsLeft = 0;
    float jolt = 3.0f; // in gravities
} g_pretendPhone;

void ReadPretendGyroscope() {
    constexpr float DegreesAcrossScreen = 90.0f;
    Vector2& heading = g_pretendPhone.heading;
    // The view follows the drag as if the room were pulled along: a third of the screen to the
    // right turns it 30 degrees to the left. Both axes divide by the width, so a pixel counts the
    // same in each.
    if (!Input::Touches().empty()) heading -= Input::Touches().front().delta * (DegreesAcrossScreen / Screen::Size().x);
    heading.y = Clamp(heading.y, -60.0f, 60.0f);
    // A sensor's axes are right-handed, with z up while the phone lies flat.
    const Quaternion attitude = Inverse(Quaternion::Euler(90.0f, 180.0f, 0.0f)) *
                                Quaternion::Euler(-heading.y, heading.x, 0.0f) * Quaternion::Euler(0.0f, 0.0f, 180.0f);
    // Gravity is the downward direction of the upright-z space, turned back into the phone's own
    // axes.
    Gyroscope::SetReading(Gyroscope::Reading{.gravity = Inverse(attitude) * -Vector3::Forward(), .attitude = attitude});
}

void ReadPretendAccelerometer() {
    int& left = g_pretendPhone.joltsLeft;
    // One press lasts two frames: the readings go 3, -3 and then 0, and the next press begins with
    // -3.
    left = Input::WasPressed(Key::Space) ? 2 : std::max(left - 1, 0);
    // A shake begins in the direction in which the last one ended, and turns about once.
    if (left == 1) g_pretendPhone.jolt = -g_pretendPhone.jolt;
    Accelerometer::SetReading({left > 0 ? g_pretendPhone.jolt : 0.0f, -1.0f, 0.0f});
}

} // namespace

void PretendDevice::Join(Engine& engine) {
    SetMode(Mode::Off);
    engine.Join(FramePoint::Input, [] {
        // Checked in each frame, since the callback stays registered when the mode changes.
        if (g_pretendPhone.mode == Mode::Off) return;
        ReadPretendGyroscope();
        ReadPretendAccelerometer();
        g_pretendPhone.tracking->Step();
    });
}

void PretendDevice::SetMode(Mode mode) {
    const bool wasOn = std::exchange(g_pretendPhone.mode, mode) != Mode::Off;
    // Between On and Refusing only the stored mode changes; session, heading and table stay as
    // they are.
    if (wasOn == (mode != Mode::Off)) return;
    if (wasOn) {
        g_pretendPhone = {};
        CameraFeed::SetDevices({});
        Gyroscope::SetReading(std::nullopt);
        Accelerometer::SetReading({});
    } else {
        g_pretendPhone.tracking = std::make_shared<PretendTracking>();
        CameraFeed::SetDevices({{.name = "Rear", .rotationAngle = 90.0f, .see = SeeRoomSideways}});
        // Gives the gyroscope a reading at once instead of at the next input point.
        ReadPretendGyroscope();
    }
    // After switching off, `tracking` is null again, which takes the session away.
    WorldTracking::SetSession(g_pretendPhone.tracking);
}

PretendDevice::Mode PretendDevice::GetMode() {
    return g_pretendPhone.mode;
}

} // namespace engine
