/// The bridge to the system's permissions. It matches each answer to its request by a key. The game goes through
/// PermissionHelper.
#pragma once

#include "core/ComponentSingleton.h"
#include "engine/classes/NullableList.h"
#include "engine/content/json/RecordJson.h"
#include "sdk/native/Native.h"

#include <functional>
#include <map>

namespace game {

/// A record that crosses to a plug-in as JSON.
template <class T>
struct Struct {
    std::string ToJsonString() const { return engine::ToJsonText(static_cast<const T&>(*this)); }

    /// Members that are missing keep their defaults. Raises an Error for a text that is no such record.
    static T FromJsonString(std::string_view text) {
        T record;
        if (const engine::JsonReading reading = engine::FromJsonText(text, record); !reading)
            throw engine::Error("A plug-in's answer can't be read: " + reading.problem);
        return record;
    }
};

struct PermissionInfo {
    ENGINE_RECORD(PermissionInfo)
    std::string permission;
    bool isGranted = false;
};

struct OnGetResult : Struct<OnGetResult> {
    ENGINE_RECORD(OnGetResult)
    enum class Result : std::int32_t { GET = 0, CANCEL = 1, DECLINE = 2 };

    std::int32_t key = 0;
    std::int32_t result = 0; ///< a Result
    engine::NullableList<PermissionInfo> permissionInfo;
};

using OnGetResultDelegate = std::function<void(const OnGetResult&)>;

struct RequestPermissions : Struct<RequestPermissions> {
    ENGINE_RECORD(RequestPermissions)
    std::int32_t key = 0; ///< given by the bridge
    std::vector<std::string> permissions;
    OnGetResultDelegate listener; ///< stays on this side
};

class IPermission {
public:
    virtual void Initialize() = 0;
    /// Whether this system asks at all.
    virtual bool NeedsToAskPermission() = 0;
    virtual bool IsPermissionGranted(const std::string& permission) = 0;
    /// The system's hint that the player has refused it before, though not for good.
    virtual bool ShouldShowRequestPermissionRationale(const std::string& permission) = 0;
    virtual void RequestPermissions(game::RequestPermissions request) = 0;

protected:
    ~IPermission() = default;
};

class Permission : public engine::Component, public ComponentSingleton<Permission>, public IPermission {
    ENGINE_CLASS(Permission, engine::Component)

public:
    /// Takes PermissionImplAndroid, or PermissionImplDefault in an application without the plug-in.
    void Initialize() override;
    bool NeedsToAskPermission() override { return impl->NeedsToAskPermission(); }
    bool IsPermissionGranted(const std::string& permission) override { return impl->IsPermissionGranted(permission); }
    bool ShouldShowRequestPermissionRationale(const std::string& permission) override {
        return impl->ShouldShowRequestPermissionRationale(permission);
    }
    void RequestPermissions(game::RequestPermissions request) override;

    /// The plug-in's message. An answer that nobody waits for is ignored.
    void OnGetResult(const std::string& text);

protected:
    void OnCreate() override { Initialize(); }

private:
    IPermission* impl = nullptr; // a component of the same object
    std::map<std::int32_t, OnGetResultDelegate> listeners;
    std::int32_t currentListenerIndex = 0;
};

class PermissionImplAndroid : public engine::Component, public IPermission {
    ENGINE_CLASS(PermissionImplAndroid, engine::Component)

public:
    static std::string CLASS_NAME();

    void Initialize() override;
    bool NeedsToAskPermission() override;
    bool IsPermissionGranted(const std::string& permission) override;
    bool ShouldShowRequestPermissionRationale(const std::string& permission) override;
    void RequestPermissions(game::RequestPermissions request) override;

private:
    NativeObject m_plugin;
};

/// Has everything granted from the start.
class PermissionImplDefault : public engine::Component, public IPermission {
    ENGINE_CLASS(PermissionImplDefault, engine::Component)

public:
    void Initialize() override {}
    bool NeedsToAskPermission() override { return false; }
    bool IsPermissionGranted(const std::string& permission) override { return true; }
    /// False the first time for each permission, true ever after.
    bool ShouldShowRequestPermissionRationale(const std::string& permission) override;
    /// Answers at once, with the key alone.
    void RequestPermissions(game::RequestPermissions request) override;
};

} // namespace game
