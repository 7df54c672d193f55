#include "battle/actors/QZActor.h"

#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/PseudoRandom.h"
#include "battle/hits/MAHitMaterial.h"

namespace game {

CLASS_TABLE(QZActor, FIELD(currentUsingType))
CLASS_TABLE(QZLocalActor)
CLASS_TABLE(QZSoul)

QZActor::QZActor() = default;
QZActor::~QZActor() = default;

// TODO: the rest of the life cycle.
void QZActor::OnCreate() {
    ListeningComponent::OnCreate();
    m_actionBase = GetComponent<MBActionBase>();
    m_stateBase = GetComponent<MAState>();
    m_aniBase = GetComponent<MBAniBase>();
    m_hitMatBase = GetComponent<MAHitMaterial>();
}
void QZActor::OnEnable() {}
void QZActor::OnFirstFrame() {
    ListeningComponent::OnFirstFrame();
}
void QZActor::OnFrame() {}
void QZActor::OnLateFrame() {}
void QZActor::OnDisable() {}
void QZActor::OnDestroy() {
    ReleaseID();
    ListeningComponent::OnDestroy();
}

} // namespace game
