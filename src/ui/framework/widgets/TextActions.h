/// What players can do with texts besides reading them.
#pragma once

#include "engine/canvas/widgets/Pointer.h"

namespace game {

class LocalizeText;

class CopyTextToClipboard : public engine::Component {
    ENGINE_CLASS(CopyTextToClipboard, engine::Component)

public:
    void Copy();

private:
    engine::Ref<LocalizeText> m_LocalizeText;
    std::string m_ResponseKey; // the id of a text that says so; none without one
};

/// Beside a label: explains the links in its text, for as long as one is pressed. A link's id is that of the
/// explanation.
class OpenHyperlink : public engine::Component, public engine::IPointerDown, public engine::IPointerUp {
    ENGINE_CLASS(OpenHyperlink, engine::Component)

public:
    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;

private:
    /// Characters of the label's text.
    struct Link {
        std::uint32_t start = 0;
        std::uint32_t end = 0;
    };
    std::optional<Link> m_clicked;
};

} // namespace game
