/// A speech bubble beside a menu's button that tells new players what the menu offers. The tip of its tail stands on
/// the bubble's own place.
#pragma once

#include "engine/classes/EnumTable.h"
#include "ui/components/lifecycle/ViewHooks.h"
#include "ui/framework/widgets/PrefabParts.h"

namespace engine {
class ContentSizeFitter;
} // namespace engine

namespace game {

class LocalizeText;

class ContentsDescription : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(ContentsDescription, BindFiendsByViewTableEditor)

public:
    /// The side that carries the tail.
    enum class Anchor : std::int32_t { Top = 0, Bottom = 1, Left = 2, Right = 3 };

    struct Place {
        Anchor anchor = Anchor::Top;
        float offset = 0.0f; ///< Along the side: 0 at its left or lower end, 1 at the other.
        engine::Vector3 pos; ///< Where the tip of the tail is.
    };
    /// In a direction that doesn't overflow, the body has the clamped size and doesn't grow with its text.
    struct Size {
        bool verticalOverflow = true;
        bool horizontalOverflow = true;
        float clampWidth = 0.0f;
        float clampHeight = 0.0f;
    };

    void SetActive(bool active);
    void OnClick() { SetActive(false); }

    /// Only notes the values, for `OnRefresh`. The text is an id, or stands for itself.
    void SetData(std::string text, const Place& place, const Size& size);
    /// Shows the bubble, and lays it out over three frames as soon as it has its data.
    void OnRefresh();
    void Clear();

    void SetDescription(std::string text);
    void SetSizeFitter(const Size& size);
    void SetPostion(const Place& place);
    /// The tail's place, seen from the body's middle. Also turns it towards the nearer end of its side.
    engine::Vector3 GetTailPostion(Anchor anchor);
    float TailOffset() const { return tailOffset; }

    // These take effect at once, each with a new layout.

    void SetOverflow(const Size& size);
    void OnEditorRefresh(std::string text, const Place& place, const Size& size);
    void OnEditorPostion(const Place& place);

protected:
    void OnCreate() override;

private:
    Place StoredPlace() const { return {tailAnchor, tailOffset, pos}; }
    Size StoredSize() const { return {verticalOverflow, horizontalOverflow, clampWidth, clampHeight}; }
    void Store(const Place& place);
    void Store(const Size& size);
    engine::Routine Refresh(Place place, Size size);
    void LayOutAgain();

    Anchor tailAnchor = Anchor::Top;
    float tailOffset = 0.0f;
    float padding = 0.0f; // of a side that the tail keeps clear of, half at each end
    engine::Ref<engine::GameObject> root;
    engine::Vector3 pos;
    engine::Ref<engine::CanvasRect> tail;
    engine::Ref<engine::CanvasRect> body;
    engine::Ref<LocalizeText> localize;
    std::string description;
    engine::Ref<engine::ContentSizeFitter> sizeFitter;
    bool verticalOverflow = true;
    bool horizontalOverflow = true;
    float clampWidth = 0.0f;
    float clampHeight = 0.0f;
    engine::Vector3 defaultPos;
    bool initializeData = false;

    engine::RoutineHandle m_refreshing;
};
ENGINE_ENUM(ContentsDescription::Anchor)

class ContentsDescriptionPrefabParts : public PrefabPartsWithType<ContentsDescription> {
    ENGINE_CLASS(ContentsDescriptionPrefabParts, PrefabPartsWithType<ContentsDescription>)

public:
    // These call the bubble's functions of the same name with this component's settings.

    void OnRefresh();
    void Show(bool shows);
    void SetOverflow();
    void SetDescription();
    void SetAnchor(ContentsDescription::Anchor anchor);
    void SetPostion();
    void OnEditorRefresh();
    void Clear();

protected:
    bool OnCreateParts() override;

private:
    ContentsDescription::Place OwnPlace() const { return {tailAnchor, tailOffset, pos}; }
    ContentsDescription::Size OwnSize() const {
        return {verticalOverflow, horizontalOverflow, clampWidth, clampHeight};
    }

    ContentsDescription::Anchor tailAnchor = ContentsDescription::Anchor::Top;
    float tailOffset = 0.0f;
    engine::Vector3 pos;
    std::string description;
    bool verticalOverflow = true;
    bool horizontalOverflow = true;
    float clampWidth = 0.0f;
    float clampHeight = 0.0f;
};

/// Beside a view: shows one of its bubbles by chance whenever it comes up, to players between two levels.
class ContentsDescriptionOpener : public AbstractOnViewDidAppearFirst {
    ENGINE_CLASS(ContentsDescriptionOpener, AbstractOnViewDidAppearFirst)

public:
    void Call() override;
    void Show();
    void Hide();
    /// Which text to show, drawn anew at each call.
    std::int32_t Index() const;

protected:
    void OnEnable() override;
    void OnDestroy() override { Hide(); }

private:
    std::vector<engine::Ref<ContentsDescriptionPrefabParts>> descriptions;

    bool m_isFirst = true;
    std::int32_t m_minimumLV = 0;
    std::int32_t m_maximumLV = 0;
};

} // namespace game
