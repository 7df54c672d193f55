/// A character in 3D on a view.
// TODO: the actor before its own camera, with its motions, its light and its turning, once there are actors. Until then
// a picture stands in for it.
#pragma once

#include "ui/framework/widgets/PrefabParts.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game::Parts::Characters {

class CharacterBigPortrait;

class Model : public SetByCharacter {
    LEAF_PART(Model, SetByCharacter)

public:
    void SetTextureColor(const engine::Color& color) { texture->SetColor(color); }
    void SetInteractable(bool isInteractable) { interactable = isInteractable; }

private:
    Ref<engine::Graphic> texture;
    bool interactable = false; // whether a finger may turn it
    Ref<CharacterBigPortrait> standIn;
};

class ModelPrefabParts : public PrefabPartsWithType<Model> {
    ENGINE_CLASS(ModelPrefabParts, PrefabPartsWithType<Model>)

public:
    void SetTextureColor(const engine::Color& color);
    void SetInteractable(bool interactable);
};

} // namespace game::Parts::Characters
