/// One of several looks: of many objects, of two lists of objects, of two sprites.
#pragma once

#include "engine/canvas/Image.h"

#include <memory>
#include <span>

namespace game {

class BaseItemData;

/// Shows at most one of its objects.
class ToggleSwitch : public engine::Component {
    ENGINE_CLASS(ToggleSwitch, engine::Component)

public:
    /// None for a negative index. What is past the end changes nothing.
    void Show(int index);
    /// The object of the first empty place: how many materials are chosen.
    void Show(std::span<const std::shared_ptr<BaseItemData>> list);

private:
    std::vector<engine::Ref<engine::GameObject>> toggleList;
};

class PairSpriteIcon : public engine::Component {
    ENGINE_CLASS(PairSpriteIcon, engine::Component)

public:
    bool isOn() const { return m_isOn; }
    void SetSprite(bool isOn);
    void ToggleSprite() { SetSprite(!m_isOn); }
    void UpdateSprite() { SetSprite(m_isOn); }

private:
    engine::AssetRef<engine::Sprite> switchOn;
    engine::AssetRef<engine::Sprite> switchOff;
    bool m_isOn = false;
};

/// Switches the first objects on and the others off, or the reverse.
void ShowEitherObjects(bool first, const std::vector<engine::Ref<engine::GameObject>>& shown,
                       const std::vector<engine::Ref<engine::GameObject>>& hidden);

class PairTransformIcon : public engine::Component {
    ENGINE_CLASS(PairTransformIcon, engine::Component)

public:
    bool isOn() const { return m_isOn; }
    void SetSwitch(bool isOn);
    void Toggle() { SetSwitch(!m_isOn); }
    void UpdateTarget() { SetSwitch(m_isOn); }

private:
    std::vector<engine::Ref<engine::GameObject>> onObjects;
    std::vector<engine::Ref<engine::GameObject>> offObjects;
    bool m_isOn = false;
};

} // namespace game
