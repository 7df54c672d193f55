/// Many small pictures that are born, fly and fade: sparks, smoke, stars. One mesh draws them all.
///
///     ParticleSystem {
///         m_materials = ["Effect/Glow"]
///         m_bursts = [{ time = 0 count = 12 }]
///         m_shape = Sphere  m_lifetime = (0.3, 0.5)  m_startSpeed = (2, 4)  m_gravity = 6
///         m_sizeCurve = [(0, 1), (1, 0)]
///         m_colors = [{ time = 0 color = #ffffff }, { time = 1 color = #ff800000 }]
///     }
///
/// A pair of numbers is a range from which each particle draws its own. Curves and colours run from 0 to 1 over a
/// particle's life. Lengths grow with the object's scale.
#pragma once

#include "engine/base/Random.h"
#include "engine/classes/EnumTable.h"
#include "engine/draw/assets/Mesh.h"
#include "engine/draw/scene/Renderer.h"

namespace engine {

/// Where particles are born and which way they leave. A cone opens upwards; a ring lies flat and sends them outwards.
enum class ParticleShape { Point, Sphere, Cone, Ring };
ENGINE_ENUM(ParticleShape)

/// Whether particles go along when the object moves.
enum class ParticleSpace { Local, World };
ENGINE_ENUM(ParticleSpace)

enum class ParticleFacing {
    Camera,
    Flat,    ///< Lying in the object's x and z.
    Upright, ///< Turned to the camera about the world's y alone.
    Motion,  ///< Turned to the camera, its top in the direction of flight.
};
ENGINE_ENUM(ParticleFacing)

/// Which of its cells of the sheet a particle shows.
enum class ParticleCells { Random, OverLife };
ENGINE_ENUM(ParticleCells)

struct ParticleBurst {
    ENGINE_RECORD(ParticleBurst)

    float time = 0.0f; ///< Within the duration.
    int32_t count = 0;
};

struct ParticleColor {
    ENGINE_RECORD(ParticleColor)

    float time = 0.0f;
    Color color = Color::White();
};

/// Whether a call is also for the systems below the object.
enum class ParticleReach { WithChildren, Alone };
enum class SimulateFrom { Start, Present };

class ParticleSystem : public Renderer {
    ENGINE_CLASS(ParticleSystem, Renderer)

public:
    /// A paused system goes on, one that is emitting is left alone, any other begins anew; on an inactive object when
    /// that is activated.
    void Play() { Play(ParticleReach::WithChildren); }
    void Play(ParticleReach reach);
    /// Stops emitting; the particles that are there live to their end.
    void Stop() { Stop(ParticleReach::WithChildren); }
    void Stop(ParticleReach reach);
    /// Moves it on by that many seconds, whatever its speed and the time scale, and leaves it paused. From the present,
    /// a system that isn't playing stays as it is.
    void Simulate(float seconds, ParticleReach reach, SimulateFrom from);

    /// From the call that starts it until its last particle has gone.
    bool IsPlaying() const { return m_state != State::Stopped; }
    size_t ParticleCount() const { return m_particles.size(); }

    /// 1 is the game's time.
    float Speed() const { return m_speed; }
    void SetSpeed(float speed) { m_speed = speed; }
    bool PlaysAutomatically() const { return m_playAutomatically; }
    bool Loops() const { return m_loop; }

    // In seconds. A system that doesn't loop has ended after the sum of the three at the latest.

    /// How long it emits, or one round of that.
    float Duration() const { return m_duration; }
    float LongestDelay() const { return std::max(m_delay.x, m_delay.y); }
    float LongestLifetime() const { return std::max(m_lifetime.x, m_lifetime.y); }

    Bounds GetBounds() const override;
    /// The particles as that camera sees them, in the world.
    Ref<Mesh> MeshToDraw(const Camera& camera) override;

protected:
    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    enum class State { Stopped, Playing, Paused };

    struct Particle {
        Vector3 position;
        Vector3 velocity;
        Color color;
        float progress = 0.0f; ///< Through its life, 0 to 1.
        float pace = 1.0f;     ///< One by its lifetime.
        float size = 1.0f;
        float angle = 0.0f; ///< In radians, like the spin.
        float spin = 0.0f;
        int32_t cell = 0;
    };

    /// What the curve and the colours give at one point of a particle's life.
    struct Stage {
        Color color;
        float size = 1.0f;
    };

    Matrix4 MeshToWorld() const override { return {}; }
    std::vector<Ref<ParticleSystem>> Reached(ParticleReach reach);
    float Between(const Vector2& range) { return Lerp(range.x, range.y, m_random.Range(0.0f, 1.0f)); }
    float ObjectScale() const;

    void Begin();
    void Step(float seconds);
    void Emit(double from, double to);
    void Spawn(float count);
    Particle MakeParticle();

    Color ColorAt(float progress) const;
    void MakeStages();
    void WriteCell(const Particle& particle, std::span<Vector2> corners) const;

    float m_duration = 1.0f;
    bool m_loop = false;
    bool m_playAutomatically = true;
    float m_speed = 1.0f;
    Vector2 m_delay;
    float m_rate = 0.0f; // particles a second
    std::vector<ParticleBurst> m_bursts;
    int32_t m_maximum = 1000;

    ParticleShape m_shape = ParticleShape::Point;
    float m_radius = 0.0f;
    float m_angle = 25.0f; // between a cone's axis and its side
    ParticleSpace m_space = ParticleSpace::Local;
    Vector2 m_lifetime{1.0f, 1.0f};
    Vector2 m_startSpeed;
    float m_gravity = 0.0f; // down in the world; below 0 particles rise
    float m_drag = 0.0f;    // the share of its speed that a particle loses, per second

    Vector2 m_size{1.0f, 1.0f};
    Curve m_sizeCurve;
    Vector2 m_rotation; // degrees, clockwise
    Vector2 m_spin;
    Color m_color = Color::White();
    Color m_otherColor; // if it is given, each particle takes a colour between the two
    std::vector<ParticleColor> m_colors;
    ParticleFacing m_facing = ParticleFacing::Camera;
    float m_stretch = 0.0f; // facing its motion, a particle is longer by its way in that many seconds

    int32_t m_columns = 1;
    int32_t m_rows = 1;
    int32_t m_firstCell = 0; // row by row from the upper left
    int32_t m_cellCount = 1;
    ParticleCells m_cells = ParticleCells::Random;

    State m_state = State::Stopped;
    bool m_isEmitting = false;
    double m_time = 0.0; // below 0 during the delay
    float m_owed = 0.0f; // the part of a particle that the rate has yet to fill
    Random m_random;     // its own, so that effects take no numbers from the game
    std::vector<Particle> m_particles;
    Bounds m_places = Bounds::Nothing(); // around the particles' centres
    float m_largest = 0.0f;              // of their sizes, stretch included
    std::vector<Stage> m_stages;
    AssetRef<Mesh> m_mesh;
};

} // namespace engine
