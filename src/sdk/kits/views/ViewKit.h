/// What the kits that own a view have in common: locations, and a configuration. For their sources.
#pragma once

#include "sdk/core/Kit.h"

#include <map>

namespace game::ZanthorS {

struct IViewKit : KitImplementation {
    /// By the name of the facade's member.
    virtual std::int32_t Location(std::string_view name) const { return 0; }
    virtual void SetViewConfiguration(const std::string& configuration) {}
};

template <class Interface = IViewKit>
class ViewKitAndroid : public AndroidKit<Interface> {
public:
    std::int32_t Location(std::string_view name) const override { return m_locations.at(name); }
    void SetViewConfiguration(const std::string& configuration) override { this->Call(m_configure, configuration); }

protected:
    struct LocationMethod {
        std::string_view name;
        std::string_view method;
    };

    /// Asks the native side for the locations, once and in this order.
    ViewKitAndroid(std::string_view kit, std::initializer_list<LocationMethod> locations,
                   std::string_view configure = {})
        : AndroidKit<Interface>(kit, NativeVersion::Read), m_configure(configure) {
        for (const auto& [name, method] : locations)
            m_locations[name] = this->template Call<std::int32_t>(method);
    }

private:
    std::map<std::string_view, std::int32_t> m_locations;
    std::string_view m_configure;
};

} // namespace game::ZanthorS
