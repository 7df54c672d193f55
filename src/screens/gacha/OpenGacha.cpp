#include "records/items/ItemData.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"
#include "ui/framework/manager/Manager.h"

namespace game {

/// Leads a template's button to the gacha's scene.
class OpenGacha : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(OpenGacha, BindFiendsByViewTableEditor)

public:
    /// The screen begins on its first page, whatever the index.
    void Do(std::int32_t groupIndex) { UI::Manager::LoadSceneAsync("GachaScene"); }
    /// Opens the screen to draw with that coin.
    void Do(std::shared_ptr<MyItemData> item) {
        if (!item) return;
        UI::Manager::LoadSceneAsync("GachaScene",
                                    {.deepLink = "/GachaUI?coinOSN=" + std::to_string(item->UniqueID().osn)});
    }
};

CLASS_TABLE(OpenGacha, OVERLOAD(Do, void, std::int32_t), OVERLOAD(Do, void, std::shared_ptr<MyItemData>))

} // namespace game
