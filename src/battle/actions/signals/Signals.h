/// Every kind of signal, with what an action file says about it. The kind "Sound" is the record SoundSignal.
///
/// The order of a record's fields in its class table is part of the binary and the saved form: files written before a
/// change of it must be written anew. Where a count stands beside a list, read the list through `Counted`.
#pragma once

#include "battle/actions/signals/ISignalStructure.h"
#include "battle/actions/signals/SignalEnums.h"
#include "effects/layers/LayerEffectMng.h"
#include "effects/layers/LayerEffects.h"
#include "tables/TableEnum.h"

namespace game {

// Plain records that carry what an action file says to the code that acts on it, grouped by who
// acts: any object, hits, abilities, actors, projectiles, cutscenes and editors. A record derives
// from ISignalStructure and registers itself through SIGNAL_RECORD, so most need no code of their
// own. Hits and abilities are split in two: the shape stands in one record, and the effect in a
// DamageCommonSignal or AbilityCommonSignal carried beside it. Some records also hold values set
// at load or during play, such as sequenceIndex, effectUniqueID and isValidate, so they are not
// pure file data. ProjectileSignal has an order to keep: PrepareScriptValues must fill its lists
// before ApplyScriptValues can use them.
struct ActionElement;

// What any object with an action file can do

struct GameObjectSignal : ISignalStructure {
    // The argument has to be the name of the enclosing struct, so a record copied to start a new
    // kind needs it changed here too.
    SIGNAL_RECORD(GameObjectSignal)
    TemplateRef prefabObject;
    engine::Vector3 offset;
    engine::Vector3 scale;
    engine::Vector3 rotate;
    std::string parentBone;        ///< "parent" for the object itself; empty to leave it in the world
    std::string maintenanceAction; ///< the actions that keep it, joined by ";", or "AllActions"
    bool maintenanceDestroyImmediate = false;
    bool canDuplicate = false;
};

struct SoundSignal : ISignalStructure {
    SIGNAL_RECORD(SoundSignal)
    enum class playModeEnum : int32_t { Sequence, Random };
    // The empty braces give the enum its zero value, which is Sequence, the first enumerator.
    // Putting another enumerator first would change the default.
    playModeEnum playMode{};
    // Nothing in the record ties this to the length of clipName, so code that builds a record by
    // hand has to set both. The same goes for the other lists here that have a count.
    int32_t clipCount = 0;
    std::vector<ClipRef> clipName;
    // Both ends start at 0, so an unset pair is a range that holds only 0, not full volume.
    // Nothing here checks that the minimum is below the maximum.
    float volumeRangeMin = 0.0f;
    float volumeRangeMax = 0.0f;
    float pitchRangeMin = 0.0f;
    float pitchRangeMax = 0.0f;
    // The position lives in the record and not in a player, so plays by different objects move the
    // same sequence on: after one has taken clip 0, the next to play gets clip 1, whoever it is.
    int32_t sequenceIndex = 0; ///< the clip that is next, for all who play the file
    std::string maintenanceAction;
};
// Stands after the struct because the nested enum has to be declared first, and takes the
// qualified name because other records nest enums with the same short name.
ENGINE_ENUM(SoundSignal::playModeEnum)

struct DestroySignal : ISignalStructure {
    // No fields of its own: the presence of the signal is the whole message.
    SIGNAL_RECORD(DestroySignal)
};

struct ActiveChildObjectSignal : ISignalStructure {
    SIGNAL_RECORD(ActiveChildObjectSignal)
    bool active = false;
    // The single active flag covers the whole list, so switching one child on and another off
    // takes two signals.
    int32_t objectCount = 0;
    std::vector<std::string> objectName;
};

struct AlphaBlendSignal : ISignalStructure {
    SIGNAL_RECORD(AlphaBlendSignal)
    engine::Curve alphaCurve;
};

struct LayerEffect_FadeSignal : ISignalStructure {
    SIGNAL_RECORD(LayerEffect_FadeSignal)
    LayerEffectMng::LayerType layerType{};
    engine::Curve peakCurve;
    engine::Color color;
    // Since 0 is kept for none, an effect must never be given 0 as its ID. A nonzero value alone
    // does not prove that the effect is still running.
    int32_t effectUniqueID = 0; ///< of the latest effect, which may have ended; 0 for none
};

struct LayerEffect_BurnSignal : ISignalStructure {
    SIGNAL_RECORD(LayerEffect_BurnSignal)
    LayerEffectMng::LayerType layerType{};
    engine::Curve peakCurve;
    engine::Color burnColor;
    float lineWidth = 0.0f;
    TextureRef mainTexture;
    TextureRef noiseTexture;
    // Starts at 0, the value that LayerEffect_FadeSignal keeps for no effect.
    int32_t effectUniqueID = 0;
};

struct LayerEffect_ImageSignal : ISignalStructure {
    SIGNAL_RECORD(LayerEffect_ImageSignal)
    LayerEffectMng::LayerType layerType{};
    LEImage::BlendType blendType{};
    engine::Curve peakCurve;
    engine::Color color;
    TextureRef mainTexture;
    LEImage::AspectRatioType aspectRatio{};
    int32_t effectUniqueID = 0;
};

// Close to GameObjectSignal, but with a layer to go to in place of a parent bone, and without
// maintenanceDestroyImmediate. Code that handles both cannot count on those two fields.
struct GameObjectToLayerEffectSignal : ISignalStructure {
    SIGNAL_RECORD(GameObjectToLayerEffectSignal)
    TemplateRef prefabObject;
    engine::Vector3 offset;
    engine::Vector3 scale;
    engine::Vector3 rotate;
    std::string maintenanceAction;
    bool canDuplicate = false;
    bool applyCustomLayer = false;
    LayerEffectMng::LayerType layerType{};
};

struct VibrateSignal : ISignalStructure {
    SIGNAL_RECORD(VibrateSignal)
};

// Records that other signals carry beside their own

struct DamageCommonSignal : ISignalStructure {
    SIGNAL_RECORD(DamageCommonSignal)
    enum class hitPivotEnum : int32_t { Default, HitRange };
    // Zero-initialised, so a record that is left alone holds whichever filter has the value 0 in
    // SignalEnums.h. Reordering that enum changes what the default selects.
    HitTargetFilter applyTargetFilter{};
    float damageProb = 0.0f;
    engine::Vector3 velocity;
    engine::Vector3 resistance;
    bool lookHitDirection = false;
    float stiffDelta = 0.0f;
    // One value and not a list. StateSignal::hitActionType holds the kinds to ignore, and as the
    // type is one of the SignalFlags, HasAny can test the one against the other.
    HitActionType hitActionType{};
    TemplateRef hitEffectPrefab;
    ClipRef hitSoundClip;
    engine::Vector3 hitEffectOffset;
    std::string hitEffectParentBone;
    float volumeRangeMin = 0.0f;
    float volumeRangeMax = 0.0f;
    float pitchRangeMin = 0.0f;
    float pitchRangeMax = 0.0f;
    hitPivotEnum hitPivot{};
    bool ignoreTargetHitableState = false;
    int32_t hashCode = 0; ///< its key in the SignalHashContainer
};
ENGINE_ENUM(DamageCommonSignal::hitPivotEnum)

struct AbilityCommonSignal : ISignalStructure {
    SIGNAL_RECORD(AbilityCommonSignal)
    enum class hitPivotEnum : int32_t { Default, HitRange };
    TableEnum::SkillType skillType{};
    HitTargetFilter applyTargetFilter{};
    float valueProb = 0.0f;
    std::string maintenanceAction;
    int32_t abilityCount = 0;
    std::vector<SkillAbilityIndex> skillAbilityIndex;
    int32_t hashCode = 0; ///< its key in the SignalHashContainer
    engine::Vector3 additionalOffset;
    // The enumerators match those in DamageCommonSignal, but the type is a different one. The two
    // do not convert to each other without a cast, and a new pivot has to be added to both.
    hitPivotEnum hitPivot{};
};
ENGINE_ENUM(AbilityCommonSignal::hitPivotEnum)

struct ConditionUnitTypeSignal : ISignalStructure {
    SIGNAL_RECORD(ConditionUnitTypeSignal)
    ApplySignalConditionByUnitType activeCondition{};
};

struct ConditionCheckTypeSignal : ISignalStructure {
    SIGNAL_RECORD(ConditionCheckTypeSignal)
    TextRef actionXml;
    std::string actionXmlName;
};

struct ConditionStageTypeSignal : ISignalStructure {
    SIGNAL_RECORD(ConditionStageTypeSignal)
    int32_t stageTypeCount = 0;
    std::vector<TableEnum::StageType> activeStageType;
    // False until the load works it out, so a record built in code and never passed through that
    // step reads as not valid, whatever its stage list holds.
    bool isValidate = false; ///< worked out by the actor that loads the file
};

// Hits; each carries a DamageCommon

struct HitTargetSignal : ISignalStructure {
    SIGNAL_RECORD(HitTargetSignal)
    float radius = 0.0f;
};

struct HitRangeSectorSignal : ISignalStructure {
    SIGNAL_RECORD(HitRangeSectorSignal)
    float maxDistance = 0.0f;
    // The maximum is declared before the minimum, the reverse of the volume and pitch ranges.
    // Anything that fills the fields by position has to give the larger distance first.
    float minDistance = 0.0f;
    float centerAngle = 0.0f;
    float angle = 0.0f;
    engine::Vector3 offset;
};

struct HitRangeBoxSignal : ISignalStructure {
    SIGNAL_RECORD(HitRangeBoxSignal)
    engine::Vector3 size;
    // A single angle, so the box can be turned about one axis only, although its size and offset
    // have three components.
    float angle = 0.0f;
    engine::Vector3 offset;
};

// Has no angle, unlike the sector and the box, since turning a circle about its centre changes
// nothing.
struct HitRangeCircleSignal : ISignalStructure {
    SIGNAL_RECORD(HitRangeCircleSignal)
    float radius = 0.0f;
    engine::Vector3 offset;
};

// Abilities; each carries an AbilityCommon

struct AbilityTargetSignal : ISignalStructure {
    SIGNAL_RECORD(AbilityTargetSignal)
    float radius = 0.0f;
    bool findAgain = false;
};

// Same fields in the same order as HitRangeSectorSignal, yet the types are unrelated. A change to
// the shape of a sector has to be made in both; the box and circle records are paired in the same
// way.
struct AbilityRangeSectorSignal : ISignalStructure {
    SIGNAL_RECORD(AbilityRangeSectorSignal)
    float maxDistance = 0.0f;
    float minDistance = 0.0f;
    float centerAngle = 0.0f;
    float angle = 0.0f;
    engine::Vector3 offset;
};

struct AbilityRangeBoxSignal : ISignalStructure {
    SIGNAL_RECORD(AbilityRangeBoxSignal)
    engine::Vector3 size;
    float angle = 0.0f;
    engine::Vector3 offset;
};

struct AbilityRangeCircleSignal : ISignalStructure {
    SIGNAL_RECORD(AbilityRangeCircleSignal)
    float radius = 0.0f;
    engine::Vector3 offset;
};

// Field for field the same as AbilityRangeCircleSignal, so only the kind of the record tells an
// aura from a plain circle. Code that looks at the fields alone cannot tell them apart.
struct AuraAbilityRangeCircleSignal : ISignalStructure {
    SIGNAL_RECORD(AuraAbilityRangeCircleSignal)
    float radius = 0.0f;
    engine::Vector3 offset;
};

struct CastAuraAbilitySignal : ISignalStructure {
    SIGNAL_RECORD(CastAuraAbilitySignal)
    float radius = 0.0f;
    engine::Vector3 offset;
    std::string auraMixedAction;
};

// What actors do

struct StateSignal : ISignalStructure {
    SIGNAL_RECORD(StateSignal)

    /// The one that the action begins in; null when it names none.
    static std::shared_ptr<const StateSignal> FirstOf(const ActionElement& action);

    int32_t stateCount = 0;
    // The entries are flags. AllOf folds them into one value that HasAny can test: entries with
    // the values 1 and 4 give 5, which has 4 but not 2. An empty list folds to None, and HasAny is
    // then false for whatever is asked.
    std::vector<ActionState> state;
    // This and the next three are permissions that start as false, so a record left at its
    // defaults grants none of them.
    bool hitable = false;
    bool movable = false;
    bool tagable = false;
    bool skillUsable = false;
    AbilityHitableState abilityHittable{};
    // Counts hitActionType below, despite the different name; stateCount belongs to the other
    // list.
    int32_t ignoreHitActionCount = 0;
    // Flags to be folded like the states. With no entries the result is None, which matches no
    // hit, so nothing is ignored.
    std::vector<HitActionType> hitActionType;
    bool invisibleHUD = false;
};

struct AbilityStateSignal : ISignalStructure {
    SIGNAL_RECORD(AbilityStateSignal)
};

struct AbilityAlarmSignal : ISignalStructure {
    SIGNAL_RECORD(AbilityAlarmSignal)
    enum class aniTypeEnum : int32_t { Up, Down, Scale };
    aniTypeEnum aniType{};
    std::string stringID;
    engine::Color topColor;
    engine::Color bottomColor;
};
ENGINE_ENUM(AbilityAlarmSignal::aniTypeEnum)

struct Actor_SendTriggerEventSignal : ISignalStructure {
    SIGNAL_RECORD(Actor_SendTriggerEventSignal)
    int32_t eventID = 0;
};

struct ApplyRootMotionSignal : ISignalStructure {
    SIGNAL_RECORD(ApplyRootMotionSignal)
};

// Names neither a prefab nor a clip, though it places, scales and sets the volume of something.
// What to show and play has to be found from eventType.
struct AttributeEventSignal : ISignalStructure {
    SIGNAL_RECORD(AttributeEventSignal)
    AttributeEventType eventType{};
    engine::Vector3 offset;
    engine::Vector3 scale;
    std::string parentBone;
    std::string maintenanceAction;
    bool canDuplicate = false;
    float volumeRangeMin = 0.0f;
    float volumeRangeMax = 0.0f;
    float pitchRangeMin = 0.0f;
    float pitchRangeMax = 0.0f;
};

// Four pairs of limits, for yaw, pitch, distance and height. Nothing here orders a pair, and an
// unset pair allows only 0.
struct CameraEffect_BlackOutSignal : ISignalStructure {
    SIGNAL_RECORD(CameraEffect_BlackOutSignal)
    float yawAngleMin = 0.0f;
    float yawAngleMax = 0.0f;
    float pitchAngleMin = 0.0f;
    float pitchAngleMax = 0.0f;
    float distanceMin = 0.0f;
    float distanceMax = 0.0f;
    float heightMin = 0.0f;
    float heightMax = 0.0f;
};

// Shaped by two ratios and a magnitude, where the zoom and the layer effects use a curve.
struct CameraEffect_QuakeSignal : ISignalStructure {
    SIGNAL_RECORD(CameraEffect_QuakeSignal)
    float peakBeginRatio = 0.0f;
    float peakEndRatio = 0.0f;
    float magnitude = 0.0f;
};

struct CameraEffect_MotionBlurSignal : ISignalStructure {
    SIGNAL_RECORD(CameraEffect_MotionBlurSignal)
    float amount = 0.0f;
    bool extraBlur = false;
};

struct CameraEffect_ZoomSignal : ISignalStructure {
    SIGNAL_RECORD(CameraEffect_ZoomSignal)
    float zoomLength = 0.0f;
    engine::Curve zoomCurve;
};

struct ChangeLayerSignal : ISignalStructure {
    SIGNAL_RECORD(ChangeLayerSignal)
    std::string layer;
};

struct ChangeMaintenanceActionSignal : ISignalStructure {
    SIGNAL_RECORD(ChangeMaintenanceActionSignal)
    std::string maintenanceAction;
};

struct ConditionStateSignal : ISignalStructure {
    SIGNAL_RECORD(ConditionStateSignal)
    float radius = 0.0f;
};

struct DeactiveCameraSignal : ISignalStructure {
    SIGNAL_RECORD(DeactiveCameraSignal)
    int32_t indexCount = 0;
    std::vector<CameraIndex> cameraIndex;
};

struct ExclusiveSignal : ISignalStructure {
    SIGNAL_RECORD(ExclusiveSignal)
};

struct FaceControlSignal : ISignalStructure {
    SIGNAL_RECORD(FaceControlSignal)
    std::string faceName;
    bool setIdleOnEnd = false;
};

struct GameObjectToUISignal : ISignalStructure {
    SIGNAL_RECORD(GameObjectToUISignal)
    TemplateRef prefabObject;
    std::string maintenanceAction;
    std::string parentBone;
    engine::Vector3 offset;
    TemplateRef parentUIPrefab;
};

// Like the two records after it, a bare marker without values: there is no flag to turn it off, so
// the effect can only be asked for by having the signal.
struct HideShadowSignal : ISignalStructure {
    SIGNAL_RECORD(HideShadowSignal)
};

struct IgnoreCollisionSignal : ISignalStructure {
    SIGNAL_RECORD(IgnoreCollisionSignal)
};

struct IgnoreMassSignal : ISignalStructure {
    SIGNAL_RECORD(IgnoreMassSignal)
};

struct LockLookSignal : ISignalStructure {
    SIGNAL_RECORD(LockLookSignal)
    bool enable = false;
};

struct LookCameraSignal : ISignalStructure {
    SIGNAL_RECORD(LookCameraSignal)
    bool ignoreXAxis = false;
    bool ignoreYAxis = false;
    bool ignoreZAxis = false;
};

struct MagnetismSignal : ISignalStructure {
    SIGNAL_RECORD(MagnetismSignal)
};

struct MaxMassSignal : ISignalStructure {
    SIGNAL_RECORD(MaxMassSignal)
};

// The four Object_ effect records share fadeCurve, objectEffectOrder and effectUniqueID but no
// base that holds them. Common handling has to be a template or be repeated, and it relies on
// these names staying the same in all four.
struct Object_OutlineEffectSignal : ISignalStructure {
    SIGNAL_RECORD(Object_OutlineEffectSignal)
    TextureRef texture;
    engine::Color color;
    float outlineWidth = 0.0f;
    float uScrollSpeed = 0.0f;
    float vScrollSpeed = 0.0f;
    engine::Curve fadeCurve;
    int32_t objectEffectOrder = 0;
    int32_t effectUniqueID = 0;
};

struct Object_DistortEffectSignal : ISignalStructure {
    SIGNAL_RECORD(Object_DistortEffectSignal)
    TextureRef noiseTexture;
    TextureRef effectTexture;
    engine::Color insideColor;
    engine::Color outsideColor;
    float rimRange = 0.0f;
    float distortSpeed = 0.0f;
    float uStrength = 0.0f;
    float vStrength = 0.0f;
    float uTileScale = 0.0f;
    float vTileScale = 0.0f;
    engine::Curve fadeCurve;
    int32_t objectEffectOrder = 0;
    int32_t effectUniqueID = 0;
};

struct Object_TransparentEffectSignal : ISignalStructure {
    SIGNAL_RECORD(Object_TransparentEffectSignal)
    engine::Curve fadeCurve;
    int32_t objectEffectOrder = 0;
    int32_t effectUniqueID = 0;
};

struct Object_DiffuseEffectSignal : ISignalStructure {
    SIGNAL_RECORD(Object_DiffuseEffectSignal)
    engine::Color color;
    engine::Curve fadeCurve;
    int32_t objectEffectOrder = 0;
    int32_t effectUniqueID = 0;
};

struct ProjectileSignal : ISignalStructure {
    SIGNAL_RECORD(ProjectileSignal)
    TemplateRef prefabObject;
    TextRef actionName;
    TextRef scriptName;
    int32_t scriptNameParamCount = 0;
    // The raw text from the file. An entry such as "speed:5" names the field "speed" and gives it
    // the value "5".
    std::vector<std::string> scriptNameParam; ///< "field:value"
    // Runs parallel to scriptFieldValue: entry i here takes its value from entry i there, so the
    // two must grow together. Parameters for fields that the script lacks are left out, so the
    // indexes need not match scriptNameParam: three parameters, one of them unknown, leave two
    // entries.
    std::vector<TextRef> scriptNameFieldInfo; ///< from the load on: the fields that the script has
    std::vector<TextRef> scriptFieldValue;    ///< the values of these fields
    TableEnum::ProjectileTargetType TargetType{};
    engine::Vector3 offset;
    engine::Vector3 direction;
    std::string defaultAction;
    bool overrideDamageInfo = false;
    std::string maintenanceAction;
    int32_t parentConditionCount = 0;
    // Flags as well, so AllOf and HasAny work on them as they do on the states of an actor.
    std::vector<ParentCondition> parentCondition;
    std::string parentConditionDoAction;
    // Not set before the load, and separate from prefabObject, which stays as the file gave it.
    TemplateRef preCreateObject; ///< from the load on: what its pool copies

    /// Fills the two lists from `scriptNameParam`, for a script of that class.
    void PrepareScriptValues(const engine::ClassTable& scriptClass);
    // Reads only the lists that PrepareScriptValues made, so before that call they are empty and
    // there is nothing to set. The component should be of the class that the lists were prepared
    // for, because the field names were matched against that class. Being const, it can serve many
    // projectiles from one record.
    void ApplyScriptValues(engine::Component& script) const;
};

struct ReplaceHitSoundSignal : ISignalStructure {
    SIGNAL_RECORD(ReplaceHitSoundSignal)
};

struct TimeControlSignal : ISignalStructure {
    SIGNAL_RECORD(TimeControlSignal)
    enum class controlTypeEnum : int32_t { All, ExceptMe, OnlyMe };
    controlTypeEnum controlType{};
    // Starts at 0, and controlType starts at All, so a record left at its defaults asks for speed
    // 0 for everyone.
    float speed = 0.0f;
};
ENGINE_ENUM(TimeControlSignal::controlTypeEnum)

// What projectiles do

struct ProjectileStateSignal : ISignalStructure {
    SIGNAL_RECORD(ProjectileStateSignal)
    int32_t stateCount = 0;
    // ProjectileState is a flag type too; the list folds with AllOf, and no entries give None.
    std::vector<ProjectileState> state;
};

// What cutscenes do

struct CameraEffect_BloomSignal : ISignalStructure {
    SIGNAL_RECORD(CameraEffect_BloomSignal)
    float threshold = 0.0f;
    float Intensity = 0.0f;
    float blurSize = 0.0f;
    engine::Curve peakCurve;
};

struct Cutscene_DialogSignal : ISignalStructure {
    SIGNAL_RECORD(Cutscene_DialogSignal)
    TableEnum::dialog_value2 dialogValue{};
    bool loopRange = false;
};

struct Cutscene_SendTriggerEventSignal : ISignalStructure {
    SIGNAL_RECORD(Cutscene_SendTriggerEventSignal)
    int32_t eventID = 0;
};

struct Cutscene_ChangeCharacterLightSignal : ISignalStructure {
    SIGNAL_RECORD(Cutscene_ChangeCharacterLightSignal)
    engine::Vector3 direction;
    TextureRef rampTexture;
    float diffuseIntensity = 0.0f;
    float rimIntensity = 0.0f;
};

struct CutsceneActor_PlayAnimationSignal : ISignalStructure {
    SIGNAL_RECORD(CutsceneActor_PlayAnimationSignal)
    CutsceneActorType actorType{};
    std::string clipName;
    // This and the blends are counted in frames, not seconds, and may be fractions. At 30 frames
    // per second, 15 would be half a second.
    float startFrame = 0.0f;
    float blendFrame = 0.0f;
    bool loop = false;
    bool applyRootMotion = false;
    float dialogLoopBlendFrame = 0.0f;
    bool dialogLoopBlendStopPrevAni = false;
};

// Differs from CutsceneActor_PlayAnimationSignal only in the enum that picks who plays. The other
// Actor and Avatar pairs follow the same pattern, so a field added to one side usually has to be
// added to its twin.
struct CutsceneAvatar_PlayAnimationSignal : ISignalStructure {
    SIGNAL_RECORD(CutsceneAvatar_PlayAnimationSignal)
    CutsceneAvatarType avatarType{};
    std::string clipName;
    float startFrame = 0.0f;
    float blendFrame = 0.0f;
    bool loop = false;
    bool applyRootMotion = false;
    float dialogLoopBlendFrame = 0.0f;
    bool dialogLoopBlendStopPrevAni = false;
};

struct CutsceneActor_PlayActionSignal : ISignalStructure {
    SIGNAL_RECORD(CutsceneActor_PlayActionSignal)
    CutsceneActorType actorType{};
    std::string actionName;
};

struct CutsceneAvatar_PlayActionSignal : ISignalStructure {
    SIGNAL_RECORD(CutsceneAvatar_PlayActionSignal)
    CutsceneAvatarType avatarType{};
    std::string actionName;
};

struct CutsceneActor_ActiveSignal : ISignalStructure {
    SIGNAL_RECORD(CutsceneActor_ActiveSignal)
    CutsceneActorType actorType{};
    bool active = false;
};

struct CutsceneAvatar_ActiveSignal : ISignalStructure {
    SIGNAL_RECORD(CutsceneAvatar_ActiveSignal)
    CutsceneAvatarType avatarType{};
    bool active = false;
};

// Adds a choice of actor to the fields of GameObjectSignal but lacks canDuplicate and
// maintenanceDestroyImmediate, so shared spawning code needs its own answer for those two.
struct CutsceneActor_GameObjectSignal : ISignalStructure {
    SIGNAL_RECORD(CutsceneActor_GameObjectSignal)
    CutsceneActorType actorType{};
    TemplateRef prefabObject;
    std::string parentBone;
    engine::Vector3 offset;
    engine::Vector3 scale;
    engine::Vector3 rotate;
    std::string maintenanceAction;
};

struct CutsceneAvatar_GameObjectSignal : ISignalStructure {
    SIGNAL_RECORD(CutsceneAvatar_GameObjectSignal)
    CutsceneAvatarType avatarType{};
    TemplateRef prefabObject;
    std::string parentBone;
    engine::Vector3 offset;
    engine::Vector3 scale;
    engine::Vector3 rotate;
    std::string maintenanceAction;
};

// The same fields as CutsceneActor_GameObjectSignal under another kind, and without an Avatar
// twin.
struct CutsceneActor_NameTagSignal : ISignalStructure {
    SIGNAL_RECORD(CutsceneActor_NameTagSignal)
    CutsceneActorType actorType{};
    TemplateRef prefabObject;
    std::string parentBone;
    engine::Vector3 offset;
    engine::Vector3 scale;
    engine::Vector3 rotate;
    std::string maintenanceAction;
};

struct CutsceneActor_MoveTraceLineSignal : ISignalStructure {
    SIGNAL_RECORD(CutsceneActor_MoveTraceLineSignal)
    CutsceneActorType actorType{};
    std::string traceKeyName;
    engine::Curve weightCurve;
};

struct CutsceneAvatar_MoveTraceLineSignal : ISignalStructure {
    SIGNAL_RECORD(CutsceneAvatar_MoveTraceLineSignal)
    CutsceneAvatarType avatarType{};
    std::string traceKeyName;
    engine::Curve weightCurve;
};

// FaceControlSignal with a choice of avatar in front; it has no Actor twin.
struct CutsceneAvatar_FaceControlSignal : ISignalStructure {
    SIGNAL_RECORD(CutsceneAvatar_FaceControlSignal)
    CutsceneAvatarType avatarType{};
    std::string faceName;
    bool setIdleOnEnd = false;
};

struct CutsceneActor_ChangeOutlineWidthSignal : ISignalStructure {
    SIGNAL_RECORD(CutsceneActor_ChangeOutlineWidthSignal)
    CutsceneActorType actorType{};
    float width = 0.0f;
    float origWidth = 0.0f; ///< of files alone: the actor knows the usual width
};

struct CutsceneAvatar_ChangeOutlineWidthSignal : ISignalStructure {
    SIGNAL_RECORD(CutsceneAvatar_ChangeOutlineWidthSignal)
    CutsceneAvatarType avatarType{};
    float width = 0.0f;
    float origWidth = 0.0f; ///< of files alone: the actor knows the usual width
};

struct GachaCutsceneActor_NewMedalAlarmSignal : ISignalStructure {
    SIGNAL_RECORD(GachaCutsceneActor_NewMedalAlarmSignal)
};

// For editors and trials; nothing acts on them

struct EmptySignal : ISignalStructure {
    SIGNAL_RECORD(EmptySignal)
    enum class StringToIntValueEnum : int32_t { One, Two };
    int32_t IntegerValue = 0;
    int32_t IntegerMinMaxValue = 0;
    float FloatValue = 0.0f;
    float FloatMinMaxValue = 0.0f;
    bool BooleanValue = false;
    std::string StringValue;
    // The names are one ahead of the numbers: One is stored as 0 and Two as 1, so a cast to an
    // integer does not give the number in the name.
    StringToIntValueEnum StringToIntValue{};
    engine::Vector2 Vector2Value;
    engine::Vector3 Vector3Value;
    engine::Vector4 Vector4Value;
    engine::Color ColorValue;
    TemplateRef ObjectValue;
};
ENGINE_ENUM(EmptySignal::StringToIntValueEnum)

struct TimeControlDebugSignal : ISignalStructure {
    SIGNAL_RECORD(TimeControlDebugSignal)
    enum class controlTypeEnum : int32_t { All, ExceptMe, OnlyMe };
    // Looks like TimeControlSignal::controlTypeEnum but is a type of its own, so copying a value
    // from one record to the other needs a cast.
    controlTypeEnum controlType{};
    float speed = 0.0f;
};
ENGINE_ENUM(TimeControlDebugSignal::controlTypeEnum)

} // namespace game
