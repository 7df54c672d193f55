/*
 * Describes the fields of the signal records to the class tables, and holds the logic of the two
 * records that need some here. StateSignal::FirstOf picks the state record that stands for an
 * action's beginning. ProjectileSignal handles script parameters in two steps: PrepareScriptValues
 * checks texts such as "speed:3" against a script class and splits them into scriptNameFieldInfo
 * and scriptFieldValue, and ApplyScriptValues later writes those values into a component. The two
 * lists are matched by index, and until they are filled the second step changes nothing.
 */
#include "battle/actions/signals/Signals.h"

#include "battle/actions/ActionElement.h"
#include "core/text/StringExtension.h"
#include "engine/base/NumberParse.h"

namespace game {

// The nested enumerations are distinct types even where their members agree, as with the two named
// hitPivotEnum, so each needs a table of its own. In the class tables below, a field must be
// listed to be found by name. They also hold fields that are filled in while a file is prepared,
// such as hashCode and preCreateObject.
ENUM_TABLE(SoundSignal::playModeEnum, MEMBER(Sequence), MEMBER(Random))
ENUM_TABLE(DamageCommonSignal::hitPivotEnum, MEMBER(Default), MEMBER(HitRange))
ENUM_TABLE(AbilityCommonSignal::hitPivotEnum, MEMBER(Default), MEMBER(HitRange))
ENUM_TABLE(AbilityAlarmSignal::aniTypeEnum, MEMBER(Up), MEMBER(Down), MEMBER(Scale))
ENUM_TABLE(TimeControlSignal::controlTypeEnum, MEMBER(All), MEMBER(ExceptMe), MEMBER(OnlyMe))
ENUM_TABLE(EmptySignal::StringToIntValueEnum, MEMBER(One), MEMBER(Two))
ENUM_TABLE(TimeControlDebugSignal::controlTypeEnum, MEMBER(All), MEMBER(ExceptMe), MEMBER(OnlyMe))

// What any object with an action file can do
CLASS_TABLE(GameObjectSignal, FIELD(prefabObject), FIELD(offset), FIELD(scale), FIELD(rotate), FIELD(parentBone),
            FIELD(maintenanceAction), FIELD(maintenanceDestroyImmediate), FIELD(canDuplicate))
CLASS_TABLE(SoundSignal, FIELD(playMode), FIELD(clipCount), FIELD(clipName), FIELD(volumeRangeMin),
            FIELD(volumeRangeMax), FIELD(pitchRangeMin), FIELD(pitchRangeMax), FIELD(sequenceIndex),
            FIELD(maintenanceAction))
CLASS_TABLE(DestroySignal)
CLASS_TABLE(ActiveChildObjectSignal, FIELD(active), FIELD(objectCount), FIELD(objectName))
CLASS_TABLE(AlphaBlendSignal, FIELD(alphaCurve))
CLASS_TABLE(LayerEffect_FadeSignal, FIELD(layerType), FIELD(peakCurve), FIELD(color), FIELD(effectUniqueID))
CLASS_TABLE(LayerEffect_BurnSignal, FIELD(layerType), FIELD(peakCurve), FIELD(burnColor), FIELD(lineWidth),
            FIELD(mainTexture), FIELD(noiseTexture), FIELD(effectUniqueID))
CLASS_TABLE(LayerEffect_ImageSignal, FIELD(layerType), FIELD(blendType), FIELD(peakCurve), FIELD(color),
            FIELD(mainTexture), FIELD(aspectRatio), FIELD(effectUniqueID))
CLASS_TABLE(GameObjectToLayerEffectSignal, FIELD(prefabObject), FIELD(offset), FIELD(scale), FIELD(rotate),
            FIELD(maintenanceAction), FIELD(canDuplicate), FIELD(applyCustomLayer), FIELD(layerType))
CLASS_TABLE(VibrateSignal)

// Records that other signals carry beside their own
CLASS_TABLE(DamageCommonSignal, FIELD(applyTargetFilter), FIELD(damageProb), FIELD(velocity), FIELD(resistance),
            FIELD(lookHitDirection), FIELD(stiffDelta), FIELD(hitActionType), FIELD(hitEffectPrefab),
            FIELD(hitSoundClip), FIELD(hitEffectOffset), FIELD(hitEffectParentBone), FIELD(volumeRangeMin),
            FIELD(volumeRangeMax), FIELD(pitchRangeMin), FIELD(pitchRangeMax), FIELD(hitPivot),
            FIELD(ignoreTargetHitableState), FIELD(hashCode))
CLASS_TABLE(AbilityCommonSignal, FIELD(skillType), FIELD(applyTargetFilter), FIELD(valueProb), FIELD(maintenanceAction),
            FIELD(abilityCount), FIELD(skillAbilityIndex), FIELD(hashCode), FIELD(additionalOffset), FIELD(hitPivot))
CLASS_TABLE(ConditionUnitTypeSignal, FIELD(activeCondition))
CLASS_TABLE(ConditionCheckTypeSignal, FIELD(actionXml), FIELD(actionXmlName))
CLASS_TABLE(ConditionStageTypeSignal, FIELD(stageTypeCount), FIELD(activeStageType), FIELD(isValidate))

// Hits; each carries a DamageCommon
CLASS_TABLE(HitTargetSignal, FIELD(radius))
CLASS_TABLE(HitRangeSectorSignal, FIELD(maxDistance), FIELD(minDistance), FIELD(centerAngle), FIELD(angle),
            FIELD(offset))
CLASS_TABLE(HitRangeBoxSignal, FIELD(size), FIELD(angle), FIELD(offset))
CLASS_TABLE(HitRangeCircleSignal, FIELD(radius), FIELD(offset))

// Abilities; each carries an AbilityCommon
CLASS_TABLE(AbilityTargetSignal, FIELD(radius), FIELD(findAgain))
CLASS_TABLE(AbilityRangeSectorSignal, FIELD(maxDistance), FIELD(minDistance), FIELD(centerAngle), FIELD(angle),
            FIELD(offset))
CLASS_TABLE(AbilityRangeBoxSignal, FIELD(size), FIELD(angle), FIELD(offset))
CLASS_TABLE(AbilityRangeCircleSignal, FIELD(radius), FIELD(offset))
CLASS_TABLE(AuraAbilityRangeCircleSignal, FIELD(radius), FIELD(offset))
CLASS_TABLE(CastAuraAbilitySignal, FIELD(radius), FIELD(offset), FIELD(auraMixedAction))

// What actors do
CLASS_TABLE(StateSignal, FIELD(stateCount), FIELD(state), FIELD(hitable), FIELD(movable), FIELD(tagable),
            FIELD(skillUsable), FIELD(abilityHittable), FIELD(ignoreHitActionCount), FIELD(hitActionType),
            FIELD(invisibleHUD))
CLASS_TABLE(AbilityStateSignal)
CLASS_TABLE(AbilityAlarmSignal, FIELD(aniType), FIELD(stringID), FIELD(topColor), FIELD(bottomColor))
CLASS_TABLE(Actor_SendTriggerEventSignal, FIELD(eventID))
CLASS_TABLE(ApplyRootMotionSignal)
CLASS_TABLE(AttributeEventSignal, FIELD(eventType), FIELD(offset), FIELD(scale), FIELD(parentBone),
            FIELD(maintenanceAction), FIELD(canDuplicate), FIELD(volumeRangeMin), FIELD(volumeRangeMax),
            FIELD(pitchRangeMin), FIELD(pitchRangeMax))
CLASS_TABLE(CameraEffect_BlackOutSignal, FIELD(yawAngleMin), FIELD(yawAngleMax), FIELD(pitchAngleMin),
            FIELD(pitchAngleMax), FIELD(distanceMin), FIELD(distanceMax), FIELD(heightMin), FIELD(heightMax))
CLASS_TABLE(CameraEffect_QuakeSignal, FIELD(peakBeginRatio), FIELD(peakEndRatio), FIELD(magnitude))
CLASS_TABLE(CameraEffect_MotionBlurSignal, FIELD(amount), FIELD(extraBlur))
CLASS_TABLE(CameraEffect_ZoomSignal, FIELD(zoomLength), FIELD(zoomCurve))
CLASS_TABLE(ChangeLayerSignal, FIELD(layer))
CLASS_TABLE(ChangeMaintenanceActionSignal, FIELD(maintenanceAction))
CLASS_TABLE(ConditionStateSignal, FIELD(radius))
CLASS_TABLE(DeactiveCameraSignal, FIELD(indexCount), FIELD(cameraIndex))
CLASS_TABLE(ExclusiveSignal)
CLASS_TABLE(FaceControlSignal, FIELD(faceName), FIELD(setIdleOnEnd))
CLASS_TABLE(GameObjectToUISignal, FIELD(prefabObject), FIELD(maintenanceAction), FIELD(parentBone), FIELD(offset),
            FIELD(parentUIPrefab))
CLASS_TABLE(HideShadowSignal)
CLASS_TABLE(IgnoreCollisionSignal)
CLASS_TABLE(IgnoreMassSignal)
CLASS_TABLE(LockLookSignal, FIELD(enable))
CLASS_TABLE(LookCameraSignal, FIELD(ignoreXAxis), FIELD(ignoreYAxis), FIELD(ignoreZAxis))
CLASS_TABLE(MagnetismSignal)
CLASS_TABLE(MaxMassSignal)
CLASS_TABLE(Object_OutlineEffectSignal, FIELD(texture), FIELD(color), FIELD(outlineWidth), FIELD(uScrollSpeed),
            FIELD(vScrollSpeed), FIELD(fadeCurve), FIELD(objectEffectOrder), FIELD(effectUniqueID))
CLASS_TABLE(Object_DistortEffectSignal, FIELD(noiseTexture), FIELD(effectTexture), FIELD(insideColor),
            FIELD(outsideColor), FIELD(rimRange), FIELD(distortSpeed), FIELD(uStrength), FIELD(vStrength),
            FIELD(uTileScale), FIELD(vTileScale), FIELD(fadeCurve), FIELD(objectEffectOrder), FIELD(effectUniqueID))
CLASS_TABLE(Object_TransparentEffectSignal, FIELD(fadeCurve), FIELD(objectEffectOrder), FIELD(effectUniqueID))
CLASS_TABLE(Object_DiffuseEffectSignal, FIELD(color), FIELD(fadeCurve), FIELD(objectEffectOrder), FIELD(effectUniqueID))
CLASS_TABLE(ProjectileSignal, FIELD(prefabObject), FIELD(actionName), FIELD(scriptName), FIELD(scriptNameParamCount),
            FIELD(scriptNameParam), FIELD(scriptNameFieldInfo), FIELD(scriptFieldValue), FIELD(TargetType),
            FIELD(offset), FIELD(direction), FIELD(defaultAction), FIELD(overrideDamageInfo), FIELD(maintenanceAction),
            FIELD(parentConditionCount), FIELD(parentCondition), FIELD(parentConditionDoAction), FIELD(preCreateObject))
CLASS_TABLE(ReplaceHitSoundSignal)
CLASS_TABLE(TimeControlSignal, FIELD(controlType), FIELD(speed))

// What projectiles do
CLASS_TABLE(ProjectileStateSignal, FIELD(stateCount), FIELD(state))

// What cutscenes do
CLASS_TABLE(CameraEffect_BloomSignal, FIELD(threshold), FIELD(Intensity), FIELD(blurSize), FIELD(peakCurve))
CLASS_TABLE(Cutscene_DialogSignal, FIELD(dialogValue), FIELD(loopRange))
CLASS_TABLE(Cutscene_SendTriggerEventSignal, FIELD(eventID))
CLASS_TABLE(Cutscene_ChangeCharacterLightSignal, FIELD(direction), FIELD(rampTexture), FIELD(diffuseIntensity),
            FIELD(rimIntensity))
CLASS_TABLE(CutsceneActor_PlayAnimationSignal, FIELD(actorType), FIELD(clipName), FIELD(startFrame), FIELD(blendFrame),
            FIELD(loop), FIELD(applyRootMotion), FIELD(dialogLoopBlendFrame), FIELD(dialogLoopBlendStopPrevAni))
CLASS_TABLE(CutsceneAvatar_PlayAnimationSignal, FIELD(avatarType), FIELD(clipName), FIELD(startFrame),
            FIELD(blendFrame), FIELD(loop), FIELD(applyRootMotion), FIELD(dialogLoopBlendFrame),
            FIELD(dialogLoopBlendStopPrevAni))
CLASS_TABLE(CutsceneActor_PlayActionSignal, FIELD(actorType), FIELD(actionName))
CLASS_TABLE(CutsceneAvatar_PlayActionSignal, FIELD(avatarType), FIELD(actionName))
CLASS_TABLE(CutsceneActor_ActiveSignal, FIELD(actorType), FIELD(active))
CLASS_TABLE(CutsceneAvatar_ActiveSignal, FIELD(avatarType), FIELD(active))
CLASS_TABLE(CutsceneActor_GameObjectSignal, FIELD(actorType), FIELD(prefabObject), FIELD(parentBone), FIELD(offset),
            FIELD(scale), FIELD(rotate), FIELD(maintenanceAction))
CLASS_TABLE(CutsceneAvatar_GameObjectSignal, FIELD(avatarType), FIELD(prefabObject), FIELD(parentBone), FIELD(offset),
            FIELD(scale), FIELD(rotate), FIELD(maintenanceAction))
CLASS_TABLE(CutsceneActor_NameTagSignal, FIELD(actorType), FIELD(prefabObject), FIELD(parentBone), FIELD(offset),
            FIELD(scale), FIELD(rotate), FIELD(maintenanceAction))
CLASS_TABLE(CutsceneActor_MoveTraceLineSignal, FIELD(actorType), FIELD(traceKeyName), FIELD(weightCurve))
CLASS_TABLE(CutsceneAvatar_MoveTraceLineSignal, FIELD(avatarType), FIELD(traceKeyName), FIELD(weightCurve))
CLASS_TABLE(CutsceneAvatar_FaceControlSignal, FIELD(avatarType), FIELD(faceName), FIELD(setIdleOnEnd))
CLASS_TABLE(CutsceneActor_ChangeOutlineWidthSignal, FIELD(actorType), FIELD(width), FIELD(origWidth))
CLASS_TABLE(CutsceneAvatar_ChangeOutlineWidthSignal, FIELD(avatarType), FIELD(width), FIELD(origWidth))
CLASS_TABLE(GachaCutsceneActor_NewMedalAlarmSignal)

// For editors and trials; nothing acts on them
CLASS_TABLE(EmptySignal, FIELD(IntegerValue), FIELD(IntegerMinMaxValue), FIELD(FloatValue), FIELD(FloatMinMaxValue),
            FIELD(BooleanValue), FIELD(StringValue), FIELD(StringToIntValue), FIELD(Vector2Value), FIELD(Vector3Value),
            FIELD(Vector4Value), FIELD(ColorValue), FIELD(ObjectValue))
CLASS_TABLE(TimeControlDebugSignal, FIELD(controlType), FIELD(speed))

std::shared_ptr<const StateSignal> StateSignal::FirstOf(const ActionElement& action) {
    // Signals are looked up by their kind's short name, without the ending "Signal", as in
    // CreateSignalStructure.
    const ActionElement::Signals* states = action.GetSignals("State");
    if (!states) return nullptr;
    // A plain pointer is enough here, since the list keeps the signals alive during the search.
    const ActionSignal* first = nullptr;
    // A candidate replaces the current choice only if it starts no later and its order is no
    // lower. From start 5 with order 0, then start 0 with order 1, then start 0 with order 2, the
    // last is taken. On a full tie the later entry wins, and an earlier start with a lower order
    // does not displace the choice, so the order of the list matters.
    for (const std::shared_ptr<ActionSignal>& signal : *states)
        if (!first || (signal->startFrame <= first->startFrame && signal->order >= first->order)) first = signal.get();
    // `first` is null only for an empty list. The shared pointer lets the caller keep the record
    // by itself.
    return first ? first->GetSignalStructure<StateSignal>() : nullptr;
}

namespace {

// Writes a parsed value into a field whose type is known only at run time. It does nothing when
// the text could not be parsed as T or the field is of another type, so a caller can try several
// types in a row.
template <class T>
void SetScriptField(engine::Component& script, const engine::Member& field, const std::optional<T>& value) {
    // The type comparison is what makes the cast from an untyped address valid; it must come
    // before the write. No conversion takes place: an int value never reaches a float field.
    if (value && field.type == engine::TypeOf<T>()) *static_cast<T*>(field.In(&script)) = *value;
}

} // namespace

// Does the checks that depend only on the script's class, once for the record, so that
// ApplyScriptValues need not split texts for each component. The class passed here should be that
// of the components that get the values later.
void ProjectileSignal::PrepareScriptValues(const engine::ClassTable& scriptClass) {
    // A count above the list's length is cut to it, and a negative one gives no parameters.
    const std::span<const std::string> parameters = Counted(scriptNameParam, scriptNameParamCount);
    // Both lists get one empty entry per parameter. This keeps them equally long and drops what an
    // earlier call for the same shared record left behind.
    scriptNameFieldInfo.assign(parameters.size(), {});
    scriptFieldValue.assign(parameters.size(), {});
    for (size_t index = 0; index < parameters.size(); ++index) {
        const std::vector<std::string_view> parts = StringExtension::Split(parameters[index], ':');
        // Exactly one colon is needed: "speed:3" gives two parts, while "speed" gives one and
        // "a:b:c" three, and those are passed over. So is a name that the class does not have. The
        // entry stays empty instead of being removed, so that later parameters keep their index.
        if (parts.size() != 2 || !scriptClass.FindField(parts[0])) continue;
        // The parts are views into the parameter's text, so they are copied into strings that the
        // record owns.
        scriptNameFieldInfo[index] = std::string(parts[0]);
        scriptFieldValue[index] = std::string(parts[1]);
    }
}

// Leaves the record unchanged, so that one shared record can serve any number of components.
void ProjectileSignal::ApplyScriptValues(engine::Component& script) const {
    // The two lists are separate fields of the record and could differ in length; only entries
    // present in both are used.
    for (size_t index = 0; index < std::min(scriptNameFieldInfo.size(), scriptFieldValue.size()); ++index) {
        // Searches the component's actual class, so this step does not rely on the class that
        // PrepareScriptValues was given. The name goes through GetSignalTextAssetString because
        // the entry may hold either an asset or a text.
        const engine::Member* field =
            script.GetClass().FindField(SundriesFunc::GetSignalTextAssetString(scriptNameFieldInfo[index]));
        // Entries that were left empty, or that name a field this class lacks, are skipped without
        // a message.
        if (!field) continue;
        const std::string value = SundriesFunc::GetSignalTextAssetString(scriptFieldValue[index]);
        // The text is tried as each supported type, and since a field has just one type, at most
        // one of the three calls writes. For "speed:3" and a float field, the integer 3 is parsed
        // but refused, and the next call writes 3.0. The order of the calls therefore makes no
        // difference.
        SetScriptField(script, *field, engine::ParseInt32(value));
        SetScriptField(script, *field, engine::ParseFloat(value));
        // A field that is neither int32, float nor bool, or whose text does not parse as its type,
        // keeps the value that the component already had.
        SetScriptField(script, *field, engine::ParseBool(value));
    }
}

} // namespace game
