/// What a phone lays over the game: a page that slides up from below, or a dialog in the middle. It is drawn without
/// any of the game's content, takes every touch and the back key, and outlives scenes. It closes when the game goes
/// back to the title.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/Graphic.h"
#include "engine/draw/assets/Sprite.h"

#include <functional>
#include <string>
#include <vector>

namespace game {
class MainFrame;
}

namespace game::Desktop {

struct SheetButton {
    std::string name; ///< The name of its object, by which scripts touch it.
    std::string text;
    std::function<void()> onTouch;
};

struct SheetRow {
    std::string label;
    std::string value;
};

/// All texts are shown as they stand, without markup.
struct SheetContent {
    std::string title;
    std::string text;
    /// The last is the main one. A touch closes the sheet.
    std::vector<SheetButton> buttons = {};
    /// For a sheet that ends without one of its buttons.
    std::function<void()> onClose = {};

    // A page's own

    std::string address = {};
    std::vector<SheetRow> rows = {}; ///< A list, which takes the place of text and buttons.
    engine::Color accent{0.16f, 0.42f, 0.93f};
};

/// Its object is "Sheet", with "Title", "Address", "Text", "Row", "Close" and the buttons below it. Exactly one of the
/// content's functions is called, once.
class Sheet : public engine::Component {
    ENGINE_CLASS(Sheet, engine::Component)

public:
    /// The close button, the back key and a touch beside it close a page.
    static engine::Ref<Sheet> ShowPage(SheetContent content);
    /// The back key closes a dialog.
    static engine::Ref<Sheet> ShowDialog(SheetContent content);

    /// Calls `onClose` inside the call, unless the sheet is on its way out already.
    void Close() { Leave(m_content.onClose); }

protected:
    void OnFrame() override;
    void OnDestroy() override;

private:
    enum class Form { Page, Dialog };
    using Part = engine::Ref<engine::GameObject>;

    static engine::Ref<Sheet> Show(Form form, SheetContent content);
    void BuildPage();
    void BuildHeader();
    void BuildMessage(const Part& body);
    void BuildList(const Part& body);
    void BuildDialog();
    /// A rounded rectangle; a radius of 0 gives a plain one.
    Part AddBox(const Part& parent, std::string name, const engine::Color& color, float radius = 0.0f);
    Part AddButton(const Part& parent, const SheetButton& button);
    void OnTouch(const Part& part, std::function<void()> answer);

    void Leave(std::function<void()> answer);
    void ShowMotion();

    engine::Ref<MainFrame> m_game; // which it lies over; a reset makes a new one
    Form m_form = Form::Page;
    SheetContent m_content;
    engine::Ref<engine::Graphic> m_shade;
    Part m_card;
    engine::Ref<engine::Texture> m_disc;
    std::vector<engine::Ref<engine::Sprite>> m_corners;
    float m_shown = 0.0f; // 0 to 1 of the way in
    bool m_isLeaving = false;
};

} // namespace game::Desktop
