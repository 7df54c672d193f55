/// A choice from a list that opens when it is pressed.
///
///     object Language {
///         Image { }
///         DropDown { m_list = @List m_caption = @Caption m_options = [{ text = "English" }, { text = "Korean" }] }
///         object Caption { Label { } }
///         object List {                                   // shows only while it is open
///             active false
///             Image { }  VerticalLayout { }
///             object Item { Image { }  Toggle { }  DropDownItem { m_label = @Item/Text }  object Text { Label { } } }
///         }
///     }
#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/widgets/Toggle.h"

namespace engine {

struct DropDownOption {
    ENGINE_RECORD(DropDownOption)

    std::string text;
    AssetRef<Sprite> sprite;
};

/// The template of one line in the open list, beside its toggle.
class DropDownItem : public Component {
    ENGINE_CLASS(DropDownItem, Component)

public:
    void Show(const DropDownOption& option);

private:
    Ref<Label> m_label;
    Ref<Image> m_image;
};

class DropDown : public Control, public IPointerClick {
    ENGINE_CLASS(DropDown, Control)

public:
    const std::vector<DropDownOption>& Options() const { return m_options; }
    /// The value stays, as far as there are options.
    void SetOptions(std::vector<DropDownOption> options);

    /// The chosen option's place; -1 for none.
    int Value() const { return m_value; }
    /// What is below 0 chooses none, what is past the end the last.
    void SetValue(int value, ChangeEvent event);
    void SetValue(int value) { SetValue(value, ChangeEvent::Raised); }
    BoundEvent<int>& ValueChanged() { return m_onValueChanged; }

    void Open();
    void Close();
    bool IsOpen() const { return static_cast<bool>(m_opened); }

    void OnPointerClick(const PointerEvent& event) override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void ShowCaption();
    void AddCurtain();
    void AddItems();

    Ref<GameObject> m_list;
    Ref<Label> m_caption;
    Ref<Image> m_captionImage;
    std::vector<DropDownOption> m_options;
    int m_value = 0;
    BoundEvent<int> m_onValueChanged;

    Ref<GameObject> m_opened;  // a copy of the list
    Ref<GameObject> m_curtain; // takes the touches beside it
};

} // namespace engine
