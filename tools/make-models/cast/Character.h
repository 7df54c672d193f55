/// Who is in the sample: what they look like, where they bend and how they carry themselves.
#pragma once

#include "Faces.h"

#include <map>

enum class Gait { Walk, Trot, Hop, Float, Slide };
/// The plain attack.
enum class Strike { Swipe, Butt, Throw, Spit };
enum class Skill { Whirl, Cast, Stomp };
/// How it lies when it is knocked down.
enum class Fall { OnBack, OnSide };

struct Manner {
    Gait gait = Gait::Walk;
    Strike strike = Strike::Swipe;
    Skill skill = Skill::Whirl;
    Fall fall = Fall::OnBack;
    float liveliness = 1.0f;     ///< Scales jumps, squash and stretch; heavy ones have less.
    float pace = 1.0f;           ///< Scales the length of its steps and breaths in time.
    float wingBeat = 30.0f;      ///< In frames.
    float swing = 1.0f;          ///< Scales how far its limbs go back and forth.
    bool holdsSomething = false; ///< The right forearm bone carries a thing, which stays upright as the arm moves.
};

/// Where its bones begin. A character has only those that it needs.
class Skeleton {
public:
    Skeleton() = default;
    /// Left bones follow from the right ones, and the root from the hips.
    Skeleton(std::initializer_list<std::pair<const Bone, Vector3>> joints);

    const std::map<Bone, Vector3>& Joints() const { return m_joints; }
    bool Has(Bone bone) const { return m_joints.contains(bone); }
    /// The bone if it has it, else the nearest one above.
    Bone Nearest(Bone bone) const { return Has(bone) ? bone : Nearest(Bones[bone].parent); }
    Bone ParentOf(Bone bone) const { return Nearest(Bones[bone].parent); }
    void Scale(float factor);

private:
    std::map<Bone, Vector3> m_joints;
};

/// What the avatar can exchange. Its name begins with its kind: "Hair_Bob".
struct AvatarPart {
    std::string name;
    Sculpture sculpture = {};
    std::optional<Face> face = {}; ///< In place of a sculpture.

    std::string Kind() const { return name.substr(0, name.find('_')); }
};

struct Character {
    std::string name;
    Manner manner = {};
    Skeleton skeleton = {};
    Face face = {};                       ///< On the first piece of the body.
    float size = 1.0f;                    ///< Giants are modelled small, and enlarged by this.
    std::vector<std::string> outfit = {}; ///< The avatar's parts, its face among them; creatures have none.
    Sculpture body = {};
};

std::vector<Character> Creatures();
std::vector<Character> Bosses();
/// The avatar's two bodies. They have the same skeleton, so every part fits both.
std::vector<Character> Travellers();
std::vector<AvatarPart> AvatarParts();

/// Five petals around a heart, looking along `facing`.
void AddFlower(Sculpture& sculpture, const Vector3& center, const Vector3& facing, float radius, Rgb petals, Bone bone);
/// A flash of lightning that stands on the origin, flat in z.
Solid Bolt(float height);
/// Balls grown together, as in a cloud or a bush.
Solid Puffs(const std::vector<Knot>& balls);
