/*
 * Fills the two hit records from their signals and carries them between peers. The class tables
 * name the fields that are sent; most of the rest is rebuilt on arrival by finding the signal
 * through its hash code and applying it again. DecodePacket therefore needs signalHashCode to have
 * been read before it runs, and in both tables the field stands ahead of the methods. The attacker
 * is sent as a short id and turned back into a reference.
 */
#include "battle/hits/HitResults.h"

#include "battle/actions/signals/SignalHashContainer.h"
#include "battle/actions/signals/Signals.h"
#include "battle/actors/QZActor.h"
#include "battle/hits/MBHitableObject.h"
#include "engine/base/Random.h"
#include "net/tcp/PacketHelper.h"

namespace game {

// Only what travels is listed.
// clang-format off
CLASS_TABLE_NAMED("MBHitableObject.HitResult", HitResult,
    FIELD(damageProb),
    FIELD(damage),
    FIELD(skillAttackRatio), COMPRESSED_FIELD(PacketCompressFloatToShort2Decimal),
    FIELD(isCritical),
    FIELD(attackPos),        COMPRESSED_FIELD(PacketCompressVector3ToPosition),
    FIELD(attackDir),        COMPRESSED_FIELD(PacketCompressVector3ToNormalize),
    FIELD(isFixedDamage),
    FIELD(skillType),        COMPRESSED_FIELD(PacketCompressIntegerToByte),
    FIELD(skillIndex),       COMPRESSED_FIELD(PacketCompressIntegerToByte),
    FIELD(hitRandomSeed),    COMPRESSED_FIELD(PacketCompressIntegerToShort),
    FIELD(immuneActionApply), FIELD(barrierBlockActionApply), FIELD(reflectActionApply),
    FIELD(shieldBreakActionApply), FIELD(shockDamageActionApply), FIELD(isBurn), FIELD(isPoison),
    FIELD(addDamage),        COMPRESSED_FIELD(PacketCompressIntegerToShort),
    FIELD(shieldPoint),      COMPRESSED_FIELD(PacketCompressFloatToShort),
    FIELD(criticalDamage),   COMPRESSED_FIELD(PacketCompressFloatToShort),
    FIELD(signalHashCode),
    METHOD(EncodePacket), ENCODE_PACKET_FUNC, METHOD(DecodePacket), DECODE_PACKET_FUNC)

CLASS_TABLE_NAMED("MBHitableObject.AbilityHitResult", AbilityHitResult,
    FIELD(valueProb),        COMPRESSED_FIELD(PacketCompressFloatToShort2Decimal),
    FIELD(signalHashCode),
    METHOD(EncodePacket), ENCODE_PACKET_FUNC, METHOD(DecodePacket), DECODE_PACKET_FUNC)
// clang-format on

namespace {

// Writes 0 for an absent actor, so the two bytes are there in any case and the reader stays in
// step.
void WriteAttacker(const engine::Ref<QZActor>& actor, std::string& bytes) {
    PacketConverter::ConvertToBytes<std::uint16_t>(actor ? actor->shortUniqueID() : 0, bytes);
}

// Must take the same width that WriteAttacker writes. An id that finds no actor leaves the record
// without an attacker.
engine::Ref<MBHitableObject> ReadAttacker(BytesBuffer& buffer) {
    const engine::Ref<QZActor> actor = QZActor::SearchByShort(buffer.Take<std::uint16_t>());
    return actor ? actor->hitBase() : nullptr;
}

} // namespace

void HitResult::Clear() {
    // The assignment below resets every field, so the seed is put aside and restored.
    const std::int32_t seed = hitRandomSeed;
    *this = {};
    hitRandomSeed = seed;
}

void HitResult::SetSignal(const DamageCommonSignal* damageSignal, ClearFirst clear) {
    if (clear == ClearFirst::Yes) Clear();
    // With ClearFirst::Yes a null signal still leaves a cleared record, as the clearing comes
    // first.
    if (!damageSignal) return;
    hitActionType = damageSignal->hitActionType;
    velocity = damageSignal->velocity;
    resistance = damageSignal->resistance;
    lookHitDirection = damageSignal->lookHitDirection;
    hitEffectPrefab = damageSignal->hitEffectPrefab;
    hitSoundClip = damageSignal->hitSoundClip;
    damageProb = damageSignal->damageProb;
    stiffDelta = damageSignal->stiffDelta;
    hitEffectOffset = damageSignal->hitEffectOffset;
    hitEffectParentBone = damageSignal->hitEffectParentBone;
    signalHashCode = damageSignal->hashCode;
    // Decoding comes through here too, so a peer draws its own volume and pitch, which needn't
    // match the sender's.
    hitSoundVolume = engine::Random::Shared().Range(damageSignal->volumeRangeMin, damageSignal->volumeRangeMax);
    hitSoundPitch = engine::Random::Shared().Range(damageSignal->pitchRangeMin, damageSignal->pitchRangeMax);
}

// One record passes through several targets, and without this the flags of one would show on the
// next. Damage, isBurn and isPoison are left as they are.
void HitResult::InitCalculateDamage() {
    immuneActionApply = false;
    barrierBlockActionApply = false;
    reflectActionApply = false;
    shieldBreakActionApply = false;
    shockDamageActionApply = false;
    addDamage = 0;
    shieldPoint = 0.0f;
}

engine::Ref<QZActor> HitResult::attackerActor() const {
    return MBHitableObject::ActorOf(attacker);
}

void HitResult::EncodePacket(std::string& bytes) const {
    WriteAttacker(attackerActor(), bytes);
}

void HitResult::DecodePacket(BytesBuffer& buffer) {
    attacker = ReadAttacker(buffer);
    // Clearing here would wipe the fields just received. If the search yields null, they stand as
    // they came. The raw pointer is good for this call alone, which copies the values and keeps no
    // pointer.
    SetSignal(SignalHashContainer<DamageCommonSignal>::Search(signalHashCode).get(), ClearFirst::No);
}

// Position and direction don't come from the signal: the caller's aim supplies them.
void AbilityHitResult::SetSignal(const AbilityCommonSignal* abilitySignal, ClearFirst clear) {
    if (clear == ClearFirst::Yes) Clear();
    if (!abilitySignal) return;
    maintenanceAction = abilitySignal->maintenanceAction;
    valueProb = abilitySignal->valueProb;
    additionalOffset = abilitySignal->additionalOffset;
    signalHashCode = abilitySignal->hashCode;
}

engine::Ref<QZActor> AbilityHitResult::attackerActor() const {
    return MBHitableObject::ActorOf(attacker);
}

void AbilityHitResult::EncodePacket(std::string& bytes) const {
    WriteAttacker(attackerActor(), bytes);
}

// Neither attackPos nor attackDir is in the table, so after decoding they hold whatever the record
// held before.
void AbilityHitResult::DecodePacket(BytesBuffer& buffer) {
    attacker = ReadAttacker(buffer);
    SetSignal(SignalHashContainer<AbilityCommonSignal>::Search(signalHashCode).get(), ClearFirst::No);
}

} // namespace game
