#include "devtools/aids/DevelopmentObjects.h"

#include "core/config/Config.h"
#include "core/log/Debug.h"
#include "engine/objects/GameObject.h"

namespace game {

ENUM_TABLE(DebugBuildUIControl::ControlType, MEMBER(ShowIfDebugBuild), MEMBER(ShowIfNotDebugBuild))
CLASS_TABLE(DebugBuildUIControl, FIELD(controlType))
CLASS_TABLE(DevelopmentObject)
CLASS_TABLE(DevelopmentObjectByCDNConfig)

void DebugBuildUIControl::OnCreate() {
    if (controlType == ControlType::ShowIfDebugBuild)
        Owner().SetActive(Debug::isDebugBuild());
    else if (controlType == ControlType::ShowIfNotDebugBuild)
        Owner().SetActive(!Debug::isDebugBuild());
}

void DevelopmentObject::OnCreate() {
    engine::DestroyNow(&Owner());
}

void DevelopmentObjectByCDNConfig::OnCreate() {
    if (!Config::Instance().showDeveloperButtons()) engine::DestroyNow(&Owner());
}

} // namespace game
