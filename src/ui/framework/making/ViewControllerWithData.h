/// A screen that keeps a record of its state, from which it can be made again after a scene change.
///
///     struct ShopUIData : IViewControllerData {
///         std::string viewName() const override { return "ShopUI"; }
///         bool has() const override { return tab >= 0; }
///         int tab = -1;
///     };
///     class ShopUI : public ViewControllerInWithData<ShopUIData> {
///         ENGINE_CLASS(ShopUI, ViewControllerInWithData<ShopUIData>)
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

/// The template chooses the stack.
class AbstractViewControllerInWithData : public AbstractViewControllerWithData {
    ENGINE_CLASS(AbstractViewControllerInWithData, AbstractViewControllerWithData)

public:
    engine::Ref<ViewControllerStack> ViewStack() const override;

private:
    ViewStackType viewStackType = ViewStackType::Main;
};

/// For a screen that names its stack itself.
template <class T, class ViewBase = AbstractViewControllerWithData>
class ViewControllerWithData : public ViewBase {
public:
    bool SetData(std::shared_ptr<const IViewControllerData> data) override {
        if (!data || !data->has() || !dynamic_cast<const T*>(data.get())) return false;
        this->m_data = std::move(data);
        return true;
    }
    /// The last record that it accepted; an empty one before.
    T GetDefinedData() const { return this->m_data ? dynamic_cast<const T&>(*this->m_data) : T{}; }
};

template <class T>
using ViewControllerInWithData = ViewControllerWithData<T, AbstractViewControllerInWithData>;

} // namespace game
