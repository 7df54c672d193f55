/// The speaker of a dialog, as a model or as a picture.
#pragma once

#include "ui/parts/families/CharacterModel.h"

namespace engine {
class Image;
}

namespace game {

/// Whether that is the id of the player's own avatar.
bool IsUserCharacter(std::int32_t characterID);
/// Gives a character's actor the size and the height that the actor table has for dialogs.
void PlaceForDialog(QZActor& actor, std::int32_t characterID, float depth);

/// Hides itself in its first frame, until its owner shows it.
class DialogUIModel : public Parts::Characters::Model {
    ENGINE_CLASS(DialogUIModel, Parts::Characters::Model)

public:
    using Model::Set;
    void Set(std::int32_t characterID);
    /// The player's avatar, at once.
    void SetCustomizedModel(std::int32_t characterID);
    /// An actor that is still being loaded plays it when it comes.
    void SetAction(const std::string& actionName) override;
    void SetAnchor(const engine::Ref<engine::GameObject>& anchor);
    void SetActive(bool active) { Owner().SetActive(active); }
    /// Who doesn't speak is dimmed.
    void SetCurrent(bool current);
    void ResetRotation() { SetModelRotation(firstDegree()); }
    void SetRotation(float degree) { SetModelRotation(degree); }

    float fadeTime = 0.3f;

protected:
    void OnFirstFrame() override;
    void OnCreateActor(const engine::Ref<QZActor>& actor) override;

private:
    engine::Color activeColor = engine::Color::White();
    engine::Color inactiveColor{0.5f, 0.5f, 0.5f, 1.0f};

    std::string m_awaitedAction;
};

class DialogUIImage : public ComponentEx {
    ENGINE_CLASS(DialogUIImage, ComponentEx)

public:
    void SetSprite(const std::string& assetPath);
    void SetMaterial(const std::string& assetPath);
    /// Across the screen, 0 to 1.
    void SetAnchorAndPivot(float value);
    // A picture looks the same whoever speaks.
    void SetActive(bool active) {}
    void SetCurrent(bool current) {}

protected:
    void OnCreate() override;

private:
    engine::Color activeColor = engine::Color::White();
    engine::Color inactiveColor = engine::Color::White();

    engine::Ref<engine::Image> image;
};

} // namespace game
