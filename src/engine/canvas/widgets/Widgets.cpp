#include "engine/canvas/widgets/Button.h"
#include "engine/canvas/widgets/DropDown.h"
#include "engine/canvas/widgets/InputField.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "engine/canvas/widgets/Scrollbar.h"
#include "engine/canvas/widgets/Slider.h"
#include "engine/canvas/widgets/TextMarks.h"

namespace engine {

void RegisterWidgetClasses() {
    static const ClassTable* const tables[] = {
        &Control::Class(),  &Button::Class(),       &Toggle::Class(),     &ToggleGroup::Class(),
        &Slider::Class(),   &Scrollbar::Class(),    &ScrollView::Class(), &InputField::Class(),
        &DropDown::Class(), &DropDownItem::Class(), &TextMarks::Class(),
    };
    Classes::Register(tables);
}

} // namespace engine
