#include "sdk/kits/CommonLog.h"

#include "sdk/core/Kit.h"

namespace game::ZanthorS {

namespace {

struct ICommonLog : KitImplementation {
    virtual void SetCommonLogUpdateEventDelegate(CommonLog::UpdateEventDelegate callback) {}
    virtual void GetElements(CommonLog::ElementsDelegate callback) {}
};

struct CommonLogPlatform final : ICommonLog {};

// The lines of this kit's replies have a blank before their colon.
struct CommonLogAndroid final : AndroidKit<ICommonLog> {
    CommonLogAndroid() : AndroidKit(NativeClass(NativeNames::CommonLog), NativeVersion::Read) {}

    void SetCommonLogUpdateEventDelegate(CommonLog::UpdateEventDelegate callback) override {
        Call("ztg_commonLog_setCommonLogUpdateEventDelegate",
             AddEventHandler("[CommonLogCallback] CommonLogUpdateEventCallback ", callback));
    }
    void GetElements(CommonLog::ElementsDelegate callback) override {
        Call("ztg_commonLog_getElements",
             AddEventHandler("[CommonLogCallback] ElementsCallback ", callback, ReplyKey::String("elements")));
    }
};

constinit Kit<ICommonLog, CommonLogAndroid, CommonLogPlatform> commonLogKit("CommonLog", CommonLog::VERSION);

} // namespace

void CommonLog::SetCommonLogUpdateEventDelegate(UpdateEventDelegate callback) {
    commonLogKit.Logged("SetCommonLogUpdateEventDelegate").SetCommonLogUpdateEventDelegate(std::move(callback));
}

void CommonLog::GetElements(ElementsDelegate callback) {
    commonLogKit.Logged("GetElements").GetElements(std::move(callback));
}

} // namespace game::ZanthorS
