#include "engine/particles/ParticleSystem.h"
#include "engine/base/Saturate.h"
#include "engine/draw/device/Quality.h"
#include "engine/draw/scene/Camera.h"
#include "engine/objects/Clock.h"

namespace engine {

ENUM_TABLE(ParticleShape, MEMBER(Point), MEMBER(Sphere), MEMBER(Cone), MEMBER(Ring))
ENUM_TABLE(ParticleSpace, MEMBER(Local), MEMBER(World))
ENUM_TABLE(ParticleFacing, MEMBER(Camera), MEMBER(Flat), MEMBER(Upright), MEMBER(Motion))
ENUM_TABLE(ParticleCells, MEMBER(Random), MEMBER(OverLife))
CLASS_TABLE(ParticleBurst, FIELD(time), FIELD(count))
CLASS_TABLE(ParticleColor, FIELD(time), FIELD(color))
// Late among the late steps, so that particles are born where their object has been put.
CLASS_TABLE(ParticleSystem, LATE_ORDER(10000), FIELD(m_duration), FIELD(m_loop), FIELD(m_playAutomatically),
            FIELD(m_speed), FIELD(m_delay), FIELD(m_rate), FIELD(m_bursts), FIELD(m_maximum), FIELD(m_shape),
            FIELD(m_radius), FIELD(m_angle), FIELD(m_space), FIELD(m_lifetime), FIELD(m_startSpeed), FIELD(m_gravity),
            FIELD(m_drag), FIELD(m_size), FIELD(m_sizeCurve), FIELD(m_rotation), FIELD(m_spin), FIELD(m_color),
            FIELD(m_otherColor), FIELD(m_colors), FIELD(m_facing), FIELD(m_stretch), FIELD(m_columns), FIELD(m_rows),
            FIELD(m_firstCell), FIELD(m_cellCount), FIELD(m_cells), OVERLOAD(Play, void), OVERLOAD(Stop, void))

namespace {

constexpr int32_t MostParticles = 100000;
constexpr size_t StageCount = 32;

} // namespace

// Playing

std::vector<Ref<ParticleSystem>> ParticleSystem::Reached(ParticleReach reach) {
    if (reach == ParticleReach::Alone) return {this};
    return Owner().GetComponentsInChildren<ParticleSystem>(Search::WithInactive);
}

void ParticleSystem::Begin() {
    m_state = State::Playing;
    m_isEmitting = true;
    m_time = -std::max(Between(m_delay), 0.0f);
    m_owed = 0.0f;
}

void ParticleSystem::Play(ParticleReach reach) {
    for (const Ref<ParticleSystem>& system : Reached(reach)) {
        if (system->m_state == State::Paused)
            system->m_state = State::Playing;
        else if (!system->m_isEmitting)
            system->Begin();
    }
}

void ParticleSystem::Stop(ParticleReach reach) {
    for (const Ref<ParticleSystem>& system : Reached(reach)) {
        system->m_isEmitting = false;
        system->m_state = system->m_particles.empty() ? State::Stopped : State::Playing;
    }
}

void ParticleSystem::Simulate(float seconds, ParticleReach reach, SimulateFrom from) {
    constexpr float StepsASecond = 30.0f;
    constexpr int32_t MostSteps = 600;
    const int32_t steps = Clamp(ToInt32(std::ceil(seconds * StepsASecond)), 1, MostSteps);
    for (const Ref<ParticleSystem>& system : Reached(reach)) {
        if (from == SimulateFrom::Start) {
            system->m_particles.clear();
            system->Begin();
        }
        if (!system->IsPlaying()) continue;
        for (int32_t step = 0; step < steps; ++step)
            system->Step(seconds / static_cast<float>(steps));
        system->m_state = State::Paused;
    }
}

void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    if (m_playAutomatically && !IsPlaying()) Begin();
}

void ParticleSystem::OnLateFrame() {
    if (m_state != State::Playing) return;
    Step(Clock::Delta() * m_speed);
    if (!m_isEmitting && m_particles.empty()) m_state = State::Stopped;
}

void ParticleSystem::OnDisable() {
    m_particles.clear();
    Stop(ParticleReach::Alone);
    Renderer::OnDisable();
}

void ParticleSystem::OnDestroy() {
    Renderer::OnDestroy();
    DestroyNow(m_mesh);
}

// Flight

float ParticleSystem::ObjectScale() const {
    const Matrix4& matrix = Owner().LocalToWorld();
    return std::max(Length(matrix.Column(0).XYZ()), Length(matrix.Column(1).XYZ()));
}

void ParticleSystem::Step(float seconds) {
    if (!(seconds > 0.0f) || !std::isfinite(seconds)) return;
    const Vector3 down =
        m_space == ParticleSpace::World ? Vector3::Up() * -ObjectScale() : Inverse(Owner().Rotation()) * -Vector3::Up();
    const Vector3 pull = down * (m_gravity * seconds);
    const float kept = std::exp(-m_drag * seconds);
    for (Particle& particle : m_particles) {
        particle.progress += particle.pace * seconds;
        particle.velocity = particle.velocity * kept + pull;
        particle.position += particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
    }
    std::erase_if(m_particles, [](const Particle& particle) { return particle.progress >= 1.0f; });

    const double before = std::exchange(m_time, m_time + seconds);
    if (m_isEmitting) Emit(std::max(before, 0.0), m_time);
    if (!m_loop && m_time >= m_duration) m_isEmitting = false;

    Bounds places = Bounds::Nothing();
    float fastest = 0.0f;
    for (const Particle& particle : m_particles) {
        places.Enclose(particle.position);
        fastest = std::max(fastest, LengthSquared(particle.velocity));
    }
    if (m_stages.empty()) MakeStages();
    const float speed = std::sqrt(fastest) * (m_space == ParticleSpace::World ? 1.0f : ObjectScale());
    m_places = places;
    m_largest = std::max(m_size.x, m_size.y) * std::ranges::max(m_stages, {}, &Stage::size).size * ObjectScale() +
                speed * m_stretch;
}

void ParticleSystem::Emit(double from, double to) {
    if (to < from) return;
    const bool repeats = m_loop && m_duration > 0.0f;
    const double span = std::max((m_loop ? to : std::min<double>(to, m_duration)) - from, 0.0);
    m_owed += std::max(m_rate, 0.0f) * Quality::ParticleShare() * static_cast<float>(span);
    Spawn(std::floor(m_owed));
    m_owed -= std::floor(m_owed);

    for (const ParticleBurst& burst : m_bursts) {
        // Of several rounds within one step, one is enough.
        const double round = repeats ? std::max(std::ceil((from - burst.time) / m_duration), 0.0) : 0.0;
        const double time = round * m_duration + burst.time;
        if (from <= time && time < to) Spawn(std::ceil(static_cast<float>(burst.count) * Quality::ParticleShare()));
    }
}

void ParticleSystem::Spawn(float count) {
    const int32_t room = Clamp(m_maximum, 0, MostParticles) - static_cast<int32_t>(m_particles.size());
    for (int32_t left = std::min(ToInt32(count), room); left > 0; --left)
        m_particles.push_back(MakeParticle());
}

ParticleSystem::Particle ParticleSystem::MakeParticle() {
    // Heights that are spread evenly spread the directions evenly over a sphere, or over its cap.
    const float lowest = m_shape == ParticleShape::Cone ? std::cos(Radians(m_angle)) : -1.0f;
    const float height = m_shape == ParticleShape::Ring ? 0.0f : Between({lowest, 1.0f});
    const float bearing = Between({0.0f, 2.0f * Pi});
    const Vector3 outwards{std::cos(bearing), 0.0f, std::sin(bearing)};
    const Vector3 direction = outwards * std::sqrt(std::max(1.0f - height * height, 0.0f)) + Vector3::Up() * height;

    Particle particle;
    if (m_shape == ParticleShape::Sphere) particle.position = direction * (m_radius * std::cbrt(Between({0.0f, 1.0f})));
    if (m_shape == ParticleShape::Cone) particle.position = outwards * (m_radius * std::sqrt(Between({0.0f, 1.0f})));
    if (m_shape == ParticleShape::Ring) particle.position = outwards * m_radius;
    particle.velocity = direction * Between(m_startSpeed);
    if (m_space == ParticleSpace::World) {
        particle.position = Owner().LocalToWorld().Point(particle.position);
        particle.velocity = Owner().LocalToWorld().Direction(particle.velocity);
    }
    particle.color = m_otherColor == Color::Clear() ? m_color : Lerp(m_color, m_otherColor, Between({0.0f, 1.0f}));
    particle.pace = 1.0f / std::max(Between(m_lifetime), 0.001f);
    particle.size = Between(m_size);
    particle.angle = Radians(Between(m_rotation));
    particle.spin = Radians(Between(m_spin));
    particle.cell = m_random.Range(0, m_cellCount);
    return particle;
}

// Drawing

Color ParticleSystem::ColorAt(float progress) const {
    if (m_colors.empty()) return Color::White();
    const auto next = std::ranges::find_if(m_colors, [&](const ParticleColor& key) { return key.time > progress; });
    if (next == m_colors.begin()) return next->color;
    const ParticleColor& last = *std::prev(next);
    if (next == m_colors.end()) return last.color;
    return Lerp(last.color, next->color, (progress - last.time) / (next->time - last.time));
}

void ParticleSystem::MakeStages() {
    for (size_t stage = 0; stage <= StageCount; ++stage) {
        const float progress = static_cast<float>(stage) / StageCount;
        m_stages.push_back({ColorAt(progress), m_sizeCurve.Keys().empty() ? 1.0f : m_sizeCurve.Evaluate(progress)});
    }
}

Bounds ParticleSystem::GetBounds() const {
    if (m_particles.empty()) return Bounds::Nothing();
    const Bounds places = m_space == ParticleSpace::World ? m_places : m_places.Transformed(Owner().LocalToWorld());
    return {places.min - Vector3::One() * m_largest, places.max + Vector3::One() * m_largest};
}

void ParticleSystem::WriteCell(const Particle& particle, std::span<Vector2> corners) const {
    const int32_t own =
        m_cells == ParticleCells::Random ? particle.cell : ToInt32(particle.progress * static_cast<float>(m_cellCount));
    const auto cell = static_cast<uint32_t>(m_firstCell) + static_cast<uint32_t>(own);
    const auto columns = static_cast<uint32_t>(std::max(m_columns, 1));
    const float width = 1.0f / static_cast<float>(columns), height = 1.0f / static_cast<float>(std::max(m_rows, 1));
    const float left = static_cast<float>(cell % columns) * width;
    const float top = 1.0f - static_cast<float>(cell / columns) * height;
    corners[0] = {left, top - height};
    corners[1] = {left, top};
    corners[2] = {left + width, top};
    corners[3] = {left + width, top - height};
}

Ref<Mesh> ParticleSystem::MeshToDraw(const Camera& camera) {
    if (!m_mesh) m_mesh = Mesh::Make("Particles");
    const Matrix4 toWorld = m_space == ParticleSpace::World ? Matrix4() : Owner().LocalToWorld();
    const float halfScale = ObjectScale() / 2.0f;
    const Matrix4 view = camera.WorldToView();
    const Vector3 ahead = view.Row(2).XYZ();
    const bool isFlat = m_facing == ParticleFacing::Flat;
    const Vector3 across = isFlat ? Owner().Right() : view.Row(0).XYZ();
    const Vector3 upwards = isFlat                                ? Owner().Forward()
                            : m_facing == ParticleFacing::Upright ? Vector3::Up()
                                                                  : view.Row(1).XYZ();

    const Mesh::Quads quads = m_mesh->EditQuads(m_particles.size());
    size_t corner = 0;
    for (const Particle& particle : m_particles) {
        const float place = Clamp01(particle.progress) * StageCount;
        const size_t stage = std::min(static_cast<size_t>(place), StageCount - 1);
        const float factor = place - static_cast<float>(stage);
        const float half = particle.size * halfScale * Lerp(m_stages[stage].size, m_stages[stage + 1].size, factor);

        Vector3 right = across * half, up = upwards * half;
        if (m_facing == ParticleFacing::Motion) {
            const Vector3 velocity = toWorld.Direction(particle.velocity);
            if (const Vector3 side = Normalize(Cross(velocity, ahead)); side != Vector3()) {
                right = side * half;
                up = Cross(ahead, side) * half + velocity * (m_stretch / 2.0f);
            }
        } else if (particle.angle != 0.0f) {
            const float sine = std::sin(particle.angle) * half, cosine = std::cos(particle.angle) * half;
            right = across * cosine - upwards * sine;
            up = across * sine + upwards * cosine;
        }
        const Vector3 center = toWorld.Point(particle.position);
        quads.vertices[corner] = center - right - up;
        quads.vertices[corner + 1] = center - right + up;
        quads.vertices[corner + 2] = center + right + up;
        quads.vertices[corner + 3] = center + right - up;
        const Color32 color(particle.color * Lerp(m_stages[stage].color, m_stages[stage + 1].color, factor));
        std::ranges::fill(quads.colors.subspan(corner, 4), color);
        WriteCell(particle, quads.uv.subspan(corner, 4));
        corner += 4;
    }
    return m_mesh;
}

} // namespace engine
