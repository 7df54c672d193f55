#include "ui/parts/families/CharacterModel.h"

#include "ui/parts/families/CharacterParts.h"

namespace game::Parts::Characters {

CLASS_TABLE_NAMED("Characters.Model", Model, NEEDED_FIELD(texture), FIELD(interactable), FIELD(standIn))
CLASS_TABLE(ModelPrefabParts)

void Model::Set(RecordRef data) {
    // TODO: SetModel with the key of the record's row.
    if (standIn) standIn->Set(data);
}

void ModelPrefabParts::SetTextureColor(const engine::Color& color) {
    if (const Ref<Model> model = PartsComponent()) model->SetTextureColor(color);
}

void ModelPrefabParts::SetInteractable(bool interactable) {
    if (const Ref<Model> model = PartsComponent()) model->SetInteractable(interactable);
}

} // namespace game::Parts::Characters
