/*
 * Starts a named clip on the scene's components that carry a given tag.
 */
#include "triggers/tutorial/PlayAnimation.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/objects/Scenes.h"

namespace game {

CLASS_TABLE(PlayAnimationComponent, FIELD(animationTag))

void PlayAnimationComponent::Play(const std::string& animationName) {
    // An object without a clip player is passed over in silence.
    if (const auto player = GetComponent<engine::ClipPlayer>()) player->Play(animationName);
}

bool PlayAnimation::Play(std::string_view animationTag, const std::string& animationName) {
    const auto tagged = engine::Scenes::Find<PlayAnimationComponent>();
    for (const engine::Ref<PlayAnimationComponent>& object : tagged)
        if (object && object->AnimationTag() == animationTag) object->Play(animationName);
    // This reports on the search, not the match: one object tagged "a" and a call for "b" still
    // give true.
    return !tagged.empty();
}

} // namespace game
