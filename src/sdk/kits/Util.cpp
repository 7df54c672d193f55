#include "sdk/kits/Util.h"

#include "sdk/core/Kit.h"

namespace game::ZanthorS {

namespace {

struct IUtil : KitImplementation {
    virtual NativeText GetTimeZone() { return {}; }
    virtual NativeText GetZTDeviceKey() { return {}; }
    virtual NativeText GetPlatformADID() { return {}; }
};

struct UtilPlatform final : IUtil {};

struct UtilAndroid final : AndroidKit<IUtil> {
    UtilAndroid() : AndroidKit("Util") {}

    NativeText GetTimeZone() override { return Call<NativeText>("ztg_util_getTimeZone"); }
    NativeText GetZTDeviceKey() override { return Call<NativeText>("ztg_util_getZTDeviceKey"); }
    // Overridden only to leave a debug line; the answer is the same as the base's.
    NativeText GetPlatformADID() override {
        Log::Debug("[UtilAndroid] not supported API");
        return {};
    }
};

constinit Kit<IUtil, UtilAndroid, UtilPlatform> utilKit("Util");

} // namespace

NativeText Util::GetTimeZone() {
    return utilKit.Guarded(&IUtil::GetTimeZone);
}

NativeText Util::GetZTDeviceKey() {
    return utilKit.Guarded(&IUtil::GetZTDeviceKey);
}

NativeText Util::GetPlatformADID() {
    return utilKit.Guarded(&IUtil::GetPlatformADID);
}

} // namespace game::ZanthorS
