/// What the kits of the sign-in channels have in common. For their sources.
#pragma once

#include "sdk/core/Kit.h"

namespace game::ZanthorS::ChannelKit {

/// A reader of a profile whose members are the texts under these keys. What is no object raises an Error.
template <class Profile>
auto ProfileOf(auto... keys) {
    return [=](const engine::JsonValue& data) {
        if (!data.IsObject()) throw engine::Error("A profile in a reply of the SDK is no object");
        return Profile{DicExtension::GetString(data, keys)...};
    };
}

/// The base of an Android implementation for a channel that Android doesn't have. It answers inside the call.
template <class Interface>
class Unsupported : public Interface {
public:
    std::string VERSION() const override { return "-"; }

protected:
    explicit Unsupported(const char* name) : m_name(name) {}

    void Refuse() const { Log::Debug(engine::Format("[{0}] not supported API", m_name)); }
    void Refuse(const auto& callback, const auto&... data) const {
        Refuse();
        if (callback)
            callback(Result(Result::ZANTHORS_DOMAIN, Result::NOT_SUPPORTED, "Not supported channel"), data...);
    }

private:
    const char* m_name;
};

} // namespace game::ZanthorS::ChannelKit
