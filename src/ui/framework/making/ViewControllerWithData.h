/// A screen that keeps a record of its state, from which it can be made again after a scene change.
///
///     struct ShopUIData : ViewControllerDataWithType<ShopUIData> { int tab = 0; };
///     class ShopUI : public ViewControllerInWithData<ShopUIData> { ...
///
/// It reads `GetDefinedData()` when it appears.
#pragma once

#include "ui/framework/views/ViewController.h"
#include "ui/framework/views/ViewControllerData.h"

namespace game {

/// What all such screens share, whatever their record.
class AbstractViewControllerWithData : public ViewController, public IViewControllerWithData {
    ENGINE_CLASS(AbstractViewControllerWithData, ViewController)

public:
    std::shared_ptr<const IViewControllerData> data() const override { return m_data; }

protected:
    std::shared_ptr<const IViewControllerData> m_data;
};

template <class T>
class ViewControllerWithData : public AbstractViewControllerWithData {
public:
    using Base = AbstractViewControllerWithData;

    bool SetData(std::shared_ptr<const IViewControllerData> data) override {
        if (!data || !data->has() || !dynamic_cast<const T*>(data.get())) return false;
        m_data = std::move(data);
        return true;
    }
    bool SetData(const T& data) { return SetData(std::make_shared<const T>(data)); }
    /// The last record that it accepted; an empty one before.
    T GetDefinedData() const { return m_data ? static_cast<const T&>(*m_data) : T{}; }
};

/// The template chooses the stack.
template <class T>
class ViewControllerInWithData : public ViewControllerWithData<T> {
public:
    engine::Ref<ViewControllerStack> ViewStack() const override {
        return ViewControllerStackGetter::Get(viewStackType);
    }

protected:
    ViewStackType viewStackType = ViewStackType::Main;
};

} // namespace game
