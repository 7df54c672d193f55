/// The numbers that rise from actors when they are hit or healed, and the view that keeps them for use.
#pragma once

#include "assets/pools/HeldCopy.h"
#include "core/util/DeltaImp.h"
#include "screens/battle/CaptionPool.h"

namespace engine {
class Camera;
class CanvasGroup;
class ClipPlayer;
class Image;
class Sprite;
} // namespace engine

namespace game {

class DamageTextPoolUI;
class QZActor;

/// A set of these.
enum class DamageTextType : std::int32_t {
    None = 0,
    Alliance = 1,
    Enemy = 2,
    Heal = 4,
    Critical = 8,
    HealCritical = 16,
    Burn = 32,
    Poison = 64,
};

constexpr DamageTextType operator|(DamageTextType left, DamageTextType right) {
    return static_cast<DamageTextType>(static_cast<std::int32_t>(left) | static_cast<std::int32_t>(right));
}
constexpr DamageTextType& operator|=(DamageTextType& left, DamageTextType right) {
    return left = left | right;
}
/// Whether the two sets have anything in common.
constexpr bool HasAny(DamageTextType set, DamageTextType wanted) {
    return (static_cast<std::int32_t>(set) & static_cast<std::int32_t>(wanted)) != 0;
}

class DamageTextHUD : public ViewControllerInGame {
    ENGINE_CLASS(DamageTextHUD, ViewControllerInGame)

public:
    // Without a pool these show nothing.

    static void CreateDamageText(std::int32_t damage, const engine::Ref<engine::GameObject>& location,
                                 DamageTextType textType, std::int32_t addDamage = 0);
    /// Later numbers of the same actor push this one up.
    static void CreateDamageText(std::int32_t damage, const engine::Ref<QZActor>& actor, DamageTextType textType,
                                 std::int32_t addDamage = 0);

    // These open the pool before the battle begins.

    static void Cache() { CacheBattleView("DamageTextPoolUI"); }
    static engine::Routine CacheAsync() { return CacheBattleViewAsync("DamageTextPoolUI"); }

    void OpenUI(std::int32_t damage, std::int32_t addDamage, const engine::Vector3& position, DamageTextType textType,
                const engine::Ref<DamageTextPoolUI>& parentPoolBase);
    void OpenUI(std::int32_t damage, std::int32_t addDamage, const engine::Ref<QZActor>& actor, DamageTextType textType,
                const engine::Ref<DamageTextPoolUI>& parentPoolBase);
    void SetDamage(std::int32_t damage, std::int32_t addDamage, const engine::Vector3& position,
                   DamageTextType textType);
    void UpdatePosition();

    const engine::Ref<engine::CanvasGroup>& groupBase() const { return m_groupBase; }

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    using Digits = std::vector<engine::Ref<engine::Image>>; // the units first
    using Sprites = std::vector<engine::AssetRef<engine::Sprite>>;

    static void ShowDamageUI(const Digits& images, std::int32_t value, const Sprites& sprites);
    void ShowMark(engine::Image& image, const Sprites& sprites, DamageTextType first, DamageTextType second) const;

    engine::Ref<engine::ClipPlayer> aniBase; // the normal motion, then the critical one
    Digits damageTextImage;
    Digits addDamageTextImage;
    engine::Ref<engine::Image> criticalImage;
    engine::Ref<engine::Image> attributeImage;
    Sprites allianceNumber;
    Sprites enemyNumber;
    Sprites healNumber;
    Sprites addNumber;
    Sprites criticalSprite;  // of a hit, of healing
    Sprites attributeSprite; // burn, poison
    engine::Ref<engine::GameObject> addDamageRoot;
    /// Beside healed points, which only their colour would tell from those of a hit.
    engine::Ref<engine::GameObject> healSign;
    engine::Vector3 pivotOffset;        // in the world
    float randPositionCircle = 1.0f;    // on the canvas
    float duplicatePivotOffset = 10.0f; // on the canvas

    DeltaImp m_delta = DeltaImp::zero();
    engine::Ref<DamageTextPoolUI> m_parentPoolBase;
    engine::Ref<engine::CanvasGroup> m_groupBase;
    bool m_doOpen = false;
    std::vector<std::string> m_listAniClipName;
    Held<QZActor> m_attachActor;
    DamageTextType m_damageTextType = DamageTextType::None;
    engine::Ref<engine::Camera> m_mainCamera;
    engine::Vector3 m_startLocalPosition;
    std::int32_t m_startPivotCount = 0;
};

class DamageTextPoolUI : public CaptionPool<DamageTextPoolUI, DamageTextHUD, 20> {
    ENGINE_CLASS(DamageTextPoolUI, ViewControllerInGame)

public:
    static void CreateDamageText(std::int32_t damage, const engine::Ref<engine::GameObject>& location,
                                 DamageTextType textType, std::int32_t addDamage);
    static void CreateDamageText(std::int32_t damage, const engine::Ref<QZActor>& actor, DamageTextType textType,
                                 std::int32_t addDamage);

    void Create(std::int32_t damage, const engine::Ref<engine::GameObject>& location, DamageTextType textType,
                std::int32_t addDamage);
    void Create(std::int32_t damage, const engine::Ref<QZActor>& actor, DamageTextType textType,
                std::int32_t addDamage);

    using ViewControllerInGame::Destroy;
    /// Takes a number back; it is the last one to be used again.
    void Destroy(const engine::Ref<DamageTextHUD>& textBase);
};

} // namespace game
