/// The plain cell of one item or medal, in lists, in rows of rewards and on its own in popups.
#pragma once

#include "ui/framework/widgets/PrefabParts.h"

namespace game {

class MyItemSimple : public ListItemView {
    ENGINE_CLASS(MyItemSimple, ListItemView)

public:
    const engine::Ref<engine::GameObject>& Root() const { return root; }

    // For the triggers of tutorials; 0 for a record of another kind.

    std::int32_t charTableID() const;
    /// The lower half of the owner's number.
    std::int32_t ownerUsn() const;
    std::int32_t itemTableID() const;
    std::int32_t slotIndex() const { return Index(); }

protected:
    void OnViewWillAppear(bool first) override;

private:
    engine::Ref<engine::GameObject> root;
    std::vector<engine::Ref<engine::GameObject>> hideObjectsWhenViewWillAppear;
};

class MyItemSimplePrefabParts : public PrefabPartsWithListItemViewGeneric<MyItemSimple> {
    ENGINE_CLASS(MyItemSimplePrefabParts, PrefabPartsWithListItemViewGeneric<MyItemSimple>)

public:
    void OnSelect(engine::Ref<ListItemView> view) { onClick.Call(view); }
    void OnPress(engine::Ref<ListItemView> view) { onPress.Call(view); }

protected:
    bool OnCreateParts() override;
    bool OnDestroyParts() override;

private:
    ListItemView::Event onClick;
    ListItemView::Event onPress;
};

} // namespace game
