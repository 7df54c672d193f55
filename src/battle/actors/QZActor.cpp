#include "battle/actors/QZActor.h"

#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/MAHitMaterial.h"

namespace game {

CLASS_TABLE(QZActor, FIELD(currentUsingType))

void QZActor::OnCreate() {
    ComponentEx::OnCreate();
    m_hitMatBase = GetComponent<MAHitMaterial>();
}

engine::Ref<MBActionBase> QZActor::actionBase() const {
    return GetComponent<MBActionBase>();
}

engine::Ref<MBAniBase> QZActor::aniBase() const {
    return GetComponent<MBAniBase>();
}

} // namespace game
