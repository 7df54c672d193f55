/// Places in a view where a shared piece of interface appears: a title bar, a new mark, a list of owned medals. The
/// view's template names the piece's own template, and talks to the piece through the holder:
///
///     class NewMarkPrefabParts : public PrefabPartsWithType<NewMark> {
///         ENGINE_CLASS(NewMarkPrefabParts, PrefabPartsWithType<NewMark>)
///     };
///
///     m_newMark->PartsComponent()->SetNew(true);
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/objects/BoundEvent.h"
#include "ui/components/lists/ListItemView.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

class PrefabParts : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(PrefabParts, BindFiendsByViewTableEditor)

public:
    /// The piece in use; absent until it is made.
    engine::Ref<engine::GameObject> partsObject() const { return m_partsObject; }
    /// Makes the piece, once. False when nothing new is there.
    virtual bool GenerateParts();

    template <class T>
    engine::Ref<T> GetComponentInParts() {
        FindOrGenerateParts();
        return m_partsObject ? m_partsObject->GetComponent<T>() : nullptr;
    }

protected:
    void OnCreate() override { GenerateParts(); }
    void OnFirstFrame() override;

private:
    std::string PartsName() const { return m_Parts->Name() + "(Parts)"; }
    void FindOrGenerateParts();

    engine::AssetRef<engine::GameObject> m_Parts;
    engine::Ref<engine::GameObject> m_InternalParts; // a piece that the view has already, in place of a copy

    engine::Ref<engine::GameObject> m_partsObject;
};

/// What holders for all types share.
class AbstractPrefabPartsWithType : public PrefabParts {
    ENGINE_CLASS(AbstractPrefabPartsWithType, PrefabParts)

public:
    bool GenerateParts() override;

protected:
    /// The main component on the piece's object, which is made if need be; absent when there is none.
    engine::Component* FindPartsComponent();
    bool HasParts() const { return static_cast<bool>(m_partsComponent); }

    virtual const engine::ClassTable& PartsClass() const = 0;
    /// Wires the piece to the view.
    virtual bool OnCreateParts() { return true; }
    /// Called before the holder goes, if there is a piece.
    virtual bool OnDestroyParts() { return true; }

    void OnDestroy() override;

private:
    engine::Ref<engine::Component> m_partsComponent;
};

/// `T` is the piece's main component.
template <class T>
class PrefabPartsWithType : public AbstractPrefabPartsWithType {
public:
    engine::Ref<T> PartsComponent() { return static_cast<T*>(FindPartsComponent()); }

protected:
    const engine::ClassTable& PartsClass() const final { return T::Class(); }
};

// Pieces that show a record. It may be set before they exist.

/// `T` is a ListItemView.
template <class T>
class PrefabPartsWithListItemViewGeneric : public PrefabPartsWithType<T> {
public:
    virtual void Set(const ComponentItemDataRef& data) {
        m_data = data;
        Set();
    }
    bool Set() {
        if ((m_SetOnce && m_started) || !m_data) return false;
        const engine::Ref<T> parts = this->PartsComponent();
        if (!parts) return false;
        m_started = true;
        parts->SetData(m_data);
        return true;
    }

protected:
    void OnFirstFrame() override {
        PrefabPartsWithType<T>::OnFirstFrame();
        Set();
    }

    bool m_SetOnce = true; // later records are passed over

private:
    bool m_started = false;
    ComponentItemDataRef m_data;
};

class PrefabPartsWithListItemView : public PrefabPartsWithListItemViewGeneric<ListItemView> {
    ENGINE_CLASS(PrefabPartsWithListItemView, PrefabPartsWithListItemViewGeneric<ListItemView>)

public:
    ListItemView::Event& OnClickEvent() { return onClick; }
    ListItemView::Event& OnPressEvent() { return onPress; }

protected:
    bool OnCreateParts() override;
    bool OnDestroyParts() override;

private:
    void OnClick(engine::Ref<ListItemView> view) { onClick.Call(view); }
    void OnPress(engine::Ref<ListItemView> view) { onPress.Call(view); }

    ListItemView::Event onClick;
    ListItemView::Event onPress;
};

/// `T` is a SetToAllComponentItemDataComponents. Gets one record in its life.
template <class T>
class PrefabPartsWithSetToAllComponents : public PrefabPartsWithType<T> {
public:
    virtual void Set(const ComponentItemDataRef& data) {
        m_data = data;
        Set();
    }
    virtual bool Set() {
        if (m_started || !m_data) return false;
        const engine::Ref<T> parts = this->PartsComponent();
        if (!parts) return false;
        m_started = true;
        parts->Set(m_data);
        return true;
    }

protected:
    void OnFirstFrame() override {
        PrefabPartsWithType<T>::OnFirstFrame();
        Set();
    }

private:
    bool m_started = false;
    ComponentItemDataRef m_data;
};

// Lists as pieces. Without the piece nothing happens.

template <class List>
class ListPrefabPartsWithType : public PrefabPartsWithType<List> {
public:
    void Click(int index) {
        if (const engine::Ref<List> list = this->PartsComponent()) list->Click(index);
    }
};

/// `List` is a grid list of records of class `T`.
template <class List, class T>
class GridListPrefabPartsWithType : public ListPrefabPartsWithType<List> {
public:
    std::vector<std::shared_ptr<T>> items() {
        const engine::Ref<List> list = this->PartsComponent();
        return list ? list->Items() : std::vector<std::shared_ptr<T>>();
    }
    void RefreshActiveViews() {
        if (const engine::Ref<List> list = this->PartsComponent()) list->RefreshActiveViews();
    }
    void RemoveAllViews() {
        if (const engine::Ref<List> list = this->PartsComponent()) list->RemoveAllViews();
    }
    void MoveToFirstPosition() {
        if (const engine::Ref<List> list = this->PartsComponent()) list->MoveToFirstPosition();
    }
    void MoveToSelectedPosition(int index) {
        if (const engine::Ref<List> list = this->PartsComponent()) list->MoveToSelectedPosition(index);
    }
};

/// `T` is a component for sort buttons: its event `onSelected()` tells of a choice.
template <class T>
class SortButtonsPrefabParts : public PrefabPartsWithType<T> {
public:
    void OnSelected() { onSelected.Call(); }

protected:
    bool OnCreateParts() override {
        Listen(true);
        return true;
    }
    bool OnDestroyParts() override {
        Listen(false);
        return true;
    }

    engine::BoundEvent<> onSelected;

private:
    void Listen(bool listens) {
        engine::BoundEvent<>& event = this->PartsComponent()->onSelected();
        const auto listener = engine::Callback<>::To<&SortButtonsPrefabParts::OnSelected>(this);
        event.Remove(listener);
        if (listens) event.Add(listener);
    }
};

/// Makes a piece fill the place of its holder.
class StretchIfParentIsPrefabParts : public engine::Component {
    ENGINE_CLASS(StretchIfParentIsPrefabParts, engine::Component)

public:
    /// False when it isn't in a holder.
    bool SetStretch();

protected:
    void OnParentChanged() override { SetStretch(); }
};

} // namespace game
