/// The view of a story's dialog.
#pragma once

#include "tables/TableEnum.h"
#include "ui/framework/views/ViewController.h"

#include <functional>
#include <optional>

namespace game {

struct THDialogGroup;

// TODO: the view itself.
class DialogUI : public ViewControllerInModal {
    ENGINE_CLASS(DialogUI, ViewControllerInModal)

public:
    enum class ShadeType : std::int32_t { Transparent = 0, Dim = 1, Black = 2 };
    enum class TouchScale : std::int32_t { Invalid = 0, MessageOnly = 1, Full = 2 };

    struct Options {
        ShadeType backgroundShade = ShadeType::Dim;
        TouchScale touchScale = TouchScale::Full;
        bool showModel = true;
        bool showLetterBox = true;
        bool forceHideSkipPopup = false;
        /// Called once; with an absent view when there is nothing to show.
        std::function<void(const engine::Ref<DialogUI>& view)> openCallback = {};
        Action disappearCallback = {};
    };

    /// Ends when the view is open.
    static engine::Routine OpenAndWait(std::int32_t dialogGroupTableID, Options options);
    /// Only calls back for a stage without a dialog at that moment.
    static engine::Routine OpenAndWaitByStage(std::int32_t stageID, TableEnum::dialog_value2 when, bool manually,
                                              Options options);
    /// The dialog of the battle's stage for that moment; no routine when there is nothing to play.
    static std::optional<engine::Routine> OpenAndWaitByQuest(TableEnum::dialog_value2 when, bool manually,
                                                             Options options);

    /// Of the stage's quest; null for none. With `manually` that quest needn't be playing.
    static const THDialogGroup* GetDialogGroup(std::int32_t stageID, TableEnum::dialog_value2 when, bool manually);
    static bool ExistDialogGroup(std::int32_t stageID, TableEnum::dialog_value2 when) {
        return GetDialogGroup(stageID, when, true) != nullptr;
    }

    /// There is one.
    // TODO: the view sets this.
    static inline bool activeDialogUI = false;
};

} // namespace game
