/*
 * Builds a throwaway object tree from the fields that a view class registers, and writes it as
 * text. The constructor makes the root and the frame, then walks the fields: references to objects
 * and components become objects below the root, laid out in columns. Parts that have a template of
 * their own are noted in m_copies, and Text turns them into copies by editing what was written.
 * The tree is destroyed with the Draft.
 */
#include "ui/framework/making/ViewDraft.h"

#include "engine/base/Log.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/content/Resources.h"
#include "engine/content/text/TextForm.h"
#include "engine/objects/Layers.h"
#include "tables/localize/LocalizeText.h"
#include "ui/framework/views/ViewController.h"

#include <cctype>

namespace game {

using engine::CanvasRect;
using engine::ClassTable;
using engine::Component;
using engine::GameObject;
using engine::Ref;
using engine::ValueKind;
using engine::ValueType;
using engine::Vector2;

namespace {

/// The class, or one that can stand for it: a localised text for any text. Null if templates know none by name.
const ClassTable* FindMaker(const ClassTable& partClass) {
    // The class registered under the name must be this very one, as a name alone could lead to
    // another. Otherwise the first derived class that can be made is taken.
    if (partClass.make && engine::Classes::Find(partClass.name) == &partClass) return &partClass;
    for (const ClassTable* derived : engine::Classes::DerivedFrom(partClass))
        if (derived->make) return derived;
    engine::Log::Warning(std::string("no template can have a ") + partClass.name + ": it isn't registered");
    return nullptr;
}

/// "ShopUI" and "coinCount" are SHOP_UI and COIN_COUNT.
std::string TextIdOf(std::string_view name) {
    // An underscore goes only between a small letter and a capital: ShopUI gets one before the U
    // and none before the I, and Tab2Name gives TAB2NAME, as a digit is no small letter.
    std::string id;
    for (size_t i = 0; i < name.size(); ++i) {
        if (i > 0 && std::isupper(name[i]) && std::islower(name[i - 1])) id += '_';
        id += static_cast<char>(std::toupper(name[i]));
    }
    return id;
}

class Draft {
public:
    explicit Draft(const ClassTable& viewClass) : m_root(new GameObject) {
        m_root->SetName(viewClass.name);
        const int layer = engine::Layers::Find("UI");
        if (layer >= 0) m_root->SetLayer(layer);
        const Ref<CanvasRect> place = m_root->AddComponent<CanvasRect>();
        place->SetAnchors({0, 0}, {1, 1});
        place->SetSizeDelta({});
        // The frame comes before the fields and so takes the name Frame; a part that would be
        // called the same becomes Frame2.
        if (viewClass.Is(ViewController::Class())) AddFrame();
        FillFields(viewClass, m_root->AddComponent(viewClass).Get());
    }
    ~Draft() { engine::DestroyNow(m_root); }

    std::string Text() const {
        std::string text = engine::TextForm::Write(*m_root);
        // Erases from the line break before the match up to the one after it, so that one break is
        // left between the neighbours. The search goes on from there, since the text has moved up.
        for (const char* derived : {" position (", " m_placedAt = "}) // both follow from the rectangle
            for (size_t found = 0; (found = text.find(derived, found)) != std::string::npos;) {
                const size_t line = text.rfind('\n', found);
                text.erase(line, text.find('\n', found) - line);
                found = line;
            }
        // Finds the object by its head at an indent of four, that of the root's direct children,
        // which is where MakePart puts them.
        for (const auto& [name, path] : m_copies) {
            const std::string head = "    object " + name + " {";
            const size_t start = text.find("\n" + head);
            if (start != std::string::npos)
                text.replace(start + 1, head.size(), "    copy \"" + path + "\" " + name + " {");
        }
        return text;
    }

private:
    void AddFrame() {
        const std::string path = "UI/Parts/Frame";
        if (!engine::Resources::Load<GameObject>(path)) return;
        MakePart("Frame");
        m_copies.emplace_back("Frame", path);
    }

    void FillFields(const ClassTable& table, void* instance) {
        for (const engine::Member* field : table.Fields())
            Fill(*field->type, field->In(instance), field->name);
    }

    // In ShopUI a localised text field m_coinCount becomes the object CoinCount with the id
    // SHOP_UI_COIN_COUNT. Parts in a record are called after the record's own fields, those in a
    // list after the list. Plain values and lists of them stay as they are.
    void Fill(const ValueType& type, void* value, std::string_view name) {
        if (name.starts_with("m_")) name.remove_prefix(2);
        if (type.kind == ValueKind::Reference) {
            std::string partName(name);
            partName[0] = static_cast<char>(std::toupper(partName[0]));
            *static_cast<engine::AnyRef*>(value) = AddPart(type.table(), partName);
        }
        if (type.kind == ValueKind::Record) FillFields(type.table(), value);
        if (type.kind == ValueKind::List &&
            (type.element->kind == ValueKind::Reference || type.element->kind == ValueKind::Record)) {
            type.list->resize(value, 1); // one shows how
            Fill(*type.element, type.list->at(value, 0), name);
        }
    }

    engine::AnyRef AddPart(const ClassTable& partClass, const std::string& name) {
        if (&partClass == &GameObject::Class()) {
            const Ref<GameObject> object = MakePart(name);
            Place(object->AddComponent<CanvasRect>());
            return object;
        }
        if (!partClass.Is(Component::Class())) return {};
        // Goes from the class up through its bases and takes the nearest template. A base's
        // template counts only if it holds the class itself, since the field needs a component of
        // that class.
        for (const ClassTable* table = &partClass; table != &Component::Class(); table = table->Base())
            if (const Ref<Component> part = CopyPart(*table, partClass, name)) return part;

        const ClassTable* made = FindMaker(partClass);
        if (!made) return {};
        const Ref<GameObject> object = MakePart(name);
        const Ref<CanvasRect> place = object->AddComponent<CanvasRect>();
        Place(place);
        // The place is already a CanvasRect, so a part of that class gets no second one.
        return made == &CanvasRect::Class() ? Ref<Component>(place) : AddComponent(*object, *made);
    }

    /// Stands for a copy of the template that is called like the class. What it has beside its place is the template's.
    Ref<Component> CopyPart(const ClassTable& table, const ClassTable& partClass, const std::string& name) {
        const std::string path = "UI/Parts/" + std::string(table.name);
        const Ref<GameObject> source = engine::Resources::Load<GameObject>(path);
        const Component* wanted = source ? source->FindComponent(partClass) : nullptr;
        if (!wanted) return nullptr;
        const Ref<GameObject> object = MakePart(name);
        const Ref<CanvasRect> place = object->AddComponent<CanvasRect>();
        // Pivot and size must be set before Place, which reckons with both.
        if (const Ref<CanvasRect> own = source->GetComponent<CanvasRect>()) {
            place->SetPivot(own->Pivot());
            place->SetSizeDelta(own->SizeDelta());
        }
        Place(place);
        m_copies.emplace_back(object->Name(), path);
        return AddComponent(*object, wanted->GetClass());
    }

    /// A text shows its id until the id has a text.
    Ref<Component> AddComponent(GameObject& object, const ClassTable& componentClass) {
        const Ref<Component> component = object.AddComponent(componentClass);
        if (componentClass.Is(LocalizeText::Class())) {
            const engine::Member* id = componentClass.FindField("id");
            *static_cast<std::string*>(id->In(component.Get())) =
                TextIdOf(m_root->Name()) + "_" + TextIdOf(object.Name());
        }
        return component;
    }

    Ref<GameObject> MakePart(const std::string& name) {
        std::string own = name;
        // A second Tab is called Tab2, a third Tab3. Text relies on unique names when it looks for
        // the head of a copy.
        for (int number = 2; m_root->FindByName(own); ++number)
            own = name + std::to_string(number);
        const Ref<GameObject> object = GameObject::Make(own, m_root);
        object->SetLayer(m_root->Layer());
        return object;
    }

    /// From the top down, then in the next column.
    void Place(const Ref<CanvasRect>& place) {
        constexpr float Gap = 20.0f;
        constexpr float Bottom = 1200.0f;
        // A first part of 300 by 100 with its pivot in the middle gets the position (190, -190),
        // as y counts upwards from the top left anchor; the next starts at y 260. Nine such parts
        // fill a column. The tenth would end at 1320, beyond 1200, so it starts at x 360 and y
        // 140.
        const Vector2 size = place->SizeDelta();
        if (m_next.y + size.y > Bottom) m_next = {m_next.x + m_columnWidth + Gap, FirstRow};
        m_columnWidth = std::max(m_columnWidth, size.x);
        place->SetAnchors({0, 1}, {0, 1});
        place->SetAnchoredPosition({m_next.x + size.x * place->Pivot().x, -m_next.y - size.y * (1 - place->Pivot().y)});
        m_next.y += size.y + Gap;
    }

    static constexpr float FirstRow = 140.0f; // below the frame's title

    Ref<GameObject> m_root;
    std::vector<std::pair<std::string, std::string>> m_copies; // objects, and the templates that they copy
    Vector2 m_next{40.0f, FirstRow};
    float m_columnWidth = 0.0f;
};

} // namespace

std::string DraftView(const ClassTable& viewClass) {
    return Draft(viewClass).Text();
}

} // namespace game
