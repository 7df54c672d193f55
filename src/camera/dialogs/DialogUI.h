/// The view of a story's dialog: plays the lines of one THDialogGroup page by page, each with its speaker's model.
///
///     co_await DialogUI::OpenAndWait(groupID, {.disappearCallback = {this, [this] { GoOn(); }}});
#pragma once

#include "core/config/AbstractPref.h"
#include "tables/TableEnum.h"
#include "ui/framework/manager/ForcedTouches.h"
#include "ui/framework/views/ViewController.h"

#include <functional>
#include <map>
#include <optional>

namespace engine {
class AudioClip;
class Camera;
class ClipPlayer;
class Image;
class RawImage;
class RenderTexture;
} // namespace engine

namespace game {

class DialogMessageTypeUI;
class InteractableOrNotButton;
class MessageBox;
class QZActor;
struct THDialog;
struct THDialogGroup;

class DialogUI : public ViewControllerInModal {
    ENGINE_CLASS(DialogUI, ViewControllerInModal)

public:
    enum class ShadeType : std::int32_t { Transparent = 0, Dim = 1, Black = 2 };
    enum class ModelPosition : std::int32_t { Left = 1, Center = 2, Right = 3 };
    /// Where a touch turns the page.
    enum class TouchScale : std::int32_t { Invalid = 0, MessageOnly = 1, Full = 2 };

    /// One page.
    struct Dialog {
        std::string localizedName;
        std::string localizedMessage;
        std::int32_t characterID = 0;
        std::string charAction;
        std::int32_t wave = 0;
        std::int32_t position = 0;    ///< A `ModelPosition`, or 0.
        std::int32_t messageType = 0; ///< Counts the styles from 1.
        std::string soundEffect;

        /// Whether it brings its speaker's model.
        bool active() const { return position > 0; }
    };

    struct Options {
        ShadeType backgroundShade = ShadeType::Dim;
        TouchScale touchScale = TouchScale::Full;
        bool showModel = true;
        bool showLetterBox = true;
        bool forceHideSkipPopup = false;
        /// Called once; with an absent view when there is nothing to show.
        std::function<void(const engine::Ref<DialogUI>& view)> openCallback = {};
        /// Called when the view has disappeared; at once when there is none.
        Action disappearCallback = {};
    };

    // These end when the view is open. Without a group they only call back.

    static engine::Routine OpenAndWait(std::int32_t dialogGroupTableID, Options options);
    static engine::Routine OpenAndWait(const THDialogGroup* dialogGroupTableItem, Options options);
    static engine::Routine OpenAndWaitByStage(std::int32_t stageID, TableEnum::dialog_value2 when, bool manually,
                                              Options options);
    static engine::Routine OpenAndWaitByQuest(std::int32_t questID, TableEnum::dialog_value2 when, Options options);
    /// The dialog of the battle's stage for that moment; no routine when there is none, or its rule for replays is
    /// against it.
    static std::optional<engine::Routine> OpenAndWaitByQuest(TableEnum::dialog_value2 when, bool manually,
                                                             Options options);

    // Groups; null for none.

    /// A group of the stage's quest, whose first one stands for no moment. With `manually` that quest needn't be
    /// playing.
    static const THDialogGroup* GetDialogGroup(std::int32_t stageID, TableEnum::dialog_value2 when, bool manually);
    static bool ExistDialogGroup(std::int32_t stageID, TableEnum::dialog_value2 when) {
        return GetDialogGroup(stageID, when, true) != nullptr;
    }
    static const THDialogGroup* GetDialogGroupByQuestID(std::int32_t questID, TableEnum::dialog_value2 when);
    /// In the table's order.
    static std::vector<const THDialog*> GetDialogs(const THDialogGroup& group);

    /// Moves one child behind all others.
    static void RefreshSibling(const engine::GameObject& parent, engine::GameObject& top);

    /// True while there is a dialog.
    static inline bool activeDialogUI = false;

    /// While it holds, the page is written slowly, and stays.
    bool block() const { return m_block; }
    void SetBlock(bool block);

    /// Completes the page that is being written, else turns it.
    void OnClickNext();
    void OnClickToggleAuto() { SetAuto(!isAuto->value()); }
    void OnClickSkip();
    void SkipImmediately();
    void OnBackPressed(bool pressed) override;
    bool TakesEachTap() const override { return true; }

protected:
    void OnCreate() override;
    void OnDestroy() override;
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;
    void OnViewDidDisappear(bool last) override;

private:
    static constexpr const char* NAME = "DialogUI";

    /// False when there is nothing to play.
    bool Initialize(const THDialogGroup& group, const Options& options);
    void AddPages(const THDialog& line);
    void SetDialogButton(const THDialogGroup& group);
    void SetSkipPopup(const THDialogGroup& group, bool forceHideSkipPopup, std::string_view key);
    void SetShadeType(ShadeType shadeType);
    void SetTouchScale(TouchScale scale);
    void SetAuto(bool plays);

    void LoadModels();
    void SetModel(const Dialog& dialog);
    static engine::Routine LoadModel(engine::Ref<DialogUI> view, std::int32_t characterID,
                                     std::vector<std::string> actions);
    void OnCreatedActor(std::int32_t characterID, const engine::Ref<QZActor>& actor);
    /// The buttons work only when that is so.
    bool AllModelIsLoaded();
    void CreateRenderTexture();
    void ReleaseRenderTexture();

    engine::Routine PlayDialogsAndHide();
    engine::Routine PlayAndWaitDialog(size_t index);
    engine::Routine WaitNextDialog();
    engine::Routine SkipWhenLoaded();
    bool GoesOnByItself() const { return isAuto->value() && !forceDisableAuto; }
    DialogMessageTypeUI& CurrentStyle() const;
    void SetCharacter(const Dialog& dialog);
    void SetModelPosition(ModelPosition position);
    static void SetEmotionToCutsceneUnit(const Dialog& dialog);
    static void PlaySoundEffect(const Dialog& dialog);

    static inline std::string lastPlayedSE;
    static inline int lastPlayedSEUniqueID = -1;
    static inline int s_alive = 0; // the next dialog may be made before the last one is destroyed

    engine::Ref<engine::GameObject> toggleAuto;
    engine::Ref<engine::GameObject> buttonRoot;
    engine::Ref<InteractableOrNotButton> skipButton;
    engine::Ref<engine::Button> nextButton;
    std::vector<engine::Ref<DialogMessageTypeUI>> messageTypes;
    engine::Ref<engine::ClipPlayer> waveAnimation;
    bool defaultAutoPlay = false;
    engine::Ref<engine::Image> backgroundShade;
    engine::Ref<engine::GameObject> touchReceiver; // has a child for each TouchScale
    engine::AssetRef<engine::AudioClip> clickSound;
    engine::Ref<engine::RawImage> modelImage;
    engine::Ref<engine::Camera> modelCamera;
    engine::Ref<engine::GameObject> modelOffset;
    std::vector<engine::Ref<engine::GameObject>> hideObjects;
    float modelPositionOffset = 10.0f;
    float modelRotationOffset = 20.0f;
    engine::Ref<engine::GameObject> letterBoxRoot;

    std::optional<BoolPref> isAuto;
    size_t curMessageType = 0;
    bool m_block = false;
    bool forceDisableAuto = false;
    std::string skipDescMessage; // text key
    bool showSkipPopup = false;
    engine::RoutineHandle callingSkipPopup; // makes the question, which may fail
    engine::Ref<MessageBox> skipPopup;
    std::vector<Dialog> dialogs;
    std::map<std::int32_t, engine::Ref<QZActor>> models; // absent while one is being loaded
    std::optional<std::string> prevCharacter;
    Action onDisappearCallback;
    engine::AssetRef<engine::RenderTexture> m_renderTexture;
    engine::RoutineHandle m_loadingModel;
    bool isCutSceneDialog = false;
    std::map<std::int32_t, std::vector<std::string>> dicAdditionalActorAction;
    bool playingMessageDialog = false;
    UI::ForcedTouches m_forcedTouches;
    bool m_hasEnded = false;
};

} // namespace game
