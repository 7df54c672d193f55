/*
 * Backs the clipboard interface with one Android object, which sends each read or write straight
 * to a plug-in class.
 */
#include "sdk/plugins/ClipboardUtility.h"

#include "sdk/native/Native.h"
#include "sdk/native/NativeNames.h"

namespace game {

namespace {

class AndroidClipboard final : public IClipboard {
public:
    void SetText(std::string_view str) override { m_plugin.Call("setText", str); }
    std::string GetText() const override { return m_plugin.Call<std::string>("getText"); }

private:
    NativeClass m_plugin{NativeNames::Plugin("ClipboardUtility")};
};

} // namespace

IClipboard& ClipboardUtility::board() {
    // Built at the first call, so the native class isn't looked up before it's needed.
    static AndroidClipboard board;
    return board;
}

} // namespace game
