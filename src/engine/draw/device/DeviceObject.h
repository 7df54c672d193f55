/// The name of something on the graphics device: freed with its owner, or with the device if that goes first.
#pragma once

#include <cstdint>
#include <utility>

namespace engine {

enum class DeviceObjectKind : uint8_t { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer };

class DeviceObject {
public:
    DeviceObject() = default;
    explicit DeviceObject(DeviceObjectKind kind);
    DeviceObject(DeviceObject&& other) noexcept { *this = std::move(other); }
    DeviceObject& operator=(DeviceObject&& other) noexcept {
        std::swap(m_name, other.m_name);
        std::swap(m_device, other.m_device);
        std::swap(m_kind, other.m_kind);
        return *this;
    }
    ~DeviceObject();

    /// 0 when it was never made, or its device is gone.
    uint32_t Name() const;
    explicit operator bool() const { return Name() != 0; }

private:
    uint32_t m_name = 0;
    uint32_t m_device = 0;
    DeviceObjectKind m_kind = DeviceObjectKind::Texture;
};

} // namespace engine
