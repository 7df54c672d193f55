/// The base of the interface's parts that stand on views.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

class BindFiendsByViewTableEditor : public engine::Component {
    ENGINE_CLASS(BindFiendsByViewTableEditor, engine::Component)

protected:
    BindFiendsByViewTableEditor() = default;
};

} // namespace game
