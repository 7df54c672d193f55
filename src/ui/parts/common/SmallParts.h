/// Small texts and pictures that the parts of several families fill. A `Set` that answers false has written nothing:
/// the value is the one shown already, or there is nothing to write to.
#pragma once

#include "engine/canvas/widgets/Pointer.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"
#include "ui/parts/Pieces.h"

namespace game::Parts {

/// "Lv. 5" or "Lv. 5~10", on the text of its object.
class Level : public engine::Component {
    ENGINE_CLASS(Level, engine::Component)

public:
    bool Set(std::int32_t level) { return Set(level, level); }
    bool Set(std::int32_t minLevel, std::int32_t maxLevel);
    /// For a stage that fixes the level.
    bool SetRevisedLevel(std::int32_t originalLevel, std::int32_t revisedLevel);
    void Clear();

private:
    bool showOnlyNumber = false;

    std::optional<std::pair<std::int32_t, std::int32_t>> m_shown;
};

/// A bar and "3/10". A text that has a key of its own keeps it, and gets both numbers filled in.
class Progress : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(Progress, BindFiendsByViewTableEditor)

public:
    void Set(std::int32_t current, std::int32_t max);
    bool SetProgress(std::int32_t current, std::int32_t max);
    bool SetProgressText(std::int32_t current, std::int32_t max);

private:
    ImageRef progress;
    TextRef progressText;
    bool possibleToShowOverMax = false;
};

/// "+3" of enchanted equipment; hidden for 0.
class Grade : public engine::Component {
    ENGINE_CLASS(Grade, engine::Component)

public:
    bool Set(std::int32_t grade);

private:
    std::int32_t m_lastGrade = -1;
};

/// An amount, on the text of its object.
class Quantity : public engine::Component {
    ENGINE_CLASS(Quantity, engine::Component)

public:
    bool Set(std::string_view text);
    bool Set(std::int32_t qty) { return Set(std::to_string(qty)); }

private:
    std::string format; // "x{0}"; not for the empty text

    std::optional<std::string> m_lastText;
};

/// A rank's name, on the text of its object; empty for 0.
class RankString : public engine::Component {
    ENGINE_CLASS(RankString, engine::Component)

public:
    bool Set(std::int32_t rank);

private:
    std::int32_t m_lastRank = -1;
};

/// A large picture of a character, which the image loader of its object shows.
class BigPortrait : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(BigPortrait, BindFiendsByViewTableEditor)

public:
    /// The asset path of a material.
    bool SetPortraitPath(std::string_view path);
};

/// Turns a model about its vertical axis with the finger.
class DraggableModel : public engine::Component,
                       public engine::IBeginDrag,
                       public engine::IDrag,
                       public engine::IPointerUp {
    ENGINE_CLASS(DraggableModel, engine::Component)

public:
    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override {}

    ObjectRef model;
    float turnRate = 1.0f;      ///< Degrees for a pixel.
    bool draggingModel = false; ///< From the first drag on.

private:
    float m_firstTouchDegree = 0.0f;
    float m_firstTouchX = 0.0f;
};

} // namespace game::Parts
