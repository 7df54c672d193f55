/*
 * Copies single pictures from a camera device into a texture that the feed makes and destroys;
 * each Play takes one.
 */
#include "engine/input/CameraFeed.h"

namespace engine {

namespace {

std::vector<CameraDevice> g_cameraDevices;

} // namespace

const std::vector<CameraDevice>& CameraFeed::Devices() {
    return g_cameraDevices;
}

void CameraFeed::SetDevices(std::vector<CameraDevice> devices) {
    g_cameraDevices = std::move(devices);
}

CameraFeed::CameraFeed(CameraDevice device, int requestedWidth, int requestedHeight)
    : m_device(std::move(device)),
      m_requestedWidth(requestedWidth),
      m_requestedHeight(requestedHeight),
      m_texture(Texture::Make(1, 1)) {}

CameraFeed::~CameraFeed() {
    Destroy(m_texture);
}

void CameraFeed::Play() {
    const Picture picture = m_device.see(m_requestedWidth, m_requestedHeight);
    // The device may return another size than requested, so the texture takes the picture's own
    // before the pixels go in.
    m_texture->Resize(picture.Width(), picture.Height());
    m_texture->SetPixels(picture);
    m_isPlaying = true;
}

} // namespace engine
