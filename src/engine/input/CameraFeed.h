/// The live picture of one of the device's cameras. A desktop has none, unless some are put in.
#pragma once

#include "engine/draw/assets/Texture.h"

#include <functional>

namespace engine {

enum class CameraFacing { Rear, Front };

struct CameraDevice {
    std::string name;
    CameraFacing facing = CameraFacing::Rear;
    /// Degrees by which its pictures must be turned clockwise to stand upright.
    float rotationAngle = 0.0f;
    bool isVerticallyMirrored = false;
    /// What it sees now, about as large as was asked for.
    std::function<Picture(int width, int height)> see = {};
};

class CameraFeed {
public:
    static const std::vector<CameraDevice>& Devices();
    /// For the platform and for tests.
    static void SetDevices(std::vector<CameraDevice> devices);

    CameraFeed(CameraDevice device, int requestedWidth, int requestedHeight);
    CameraFeed(const CameraFeed&) = delete;
    CameraFeed& operator=(const CameraFeed&) = delete;
    ~CameraFeed();

    /// Takes the device's picture into the texture, which then has that picture's size.
    void Play();
    void Stop() { m_isPlaying = false; }
    bool IsPlaying() const { return m_isPlaying; }

    const CameraDevice& Device() const { return m_device; }
    Ref<Texture> GetTexture() const { return m_texture; }

private:
    CameraDevice m_device;
    int m_requestedWidth;
    int m_requestedHeight;
    Ref<Texture> m_texture;
    bool m_isPlaying = false;
};

} // namespace engine
