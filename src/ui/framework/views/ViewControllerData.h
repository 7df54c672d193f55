/// What a view can be made again from: its name in the view table, and its state if it keeps one.
#pragma once

#include <memory>
#include <string>
#include <vector>

namespace game {

class IViewControllerData {
public:
    virtual ~IViewControllerData() = default;
    virtual std::string viewName() const = 0;
    /// Whether it holds anything.
    virtual bool has() const = 0;
};

/// What the views of one stack can be made again from, bottom first. Null stands for a view that can't.
using ViewControllerDataList = std::vector<std::shared_ptr<const IViewControllerData>>;

/// For a view without a state of its own.
class ViewControllerDataWithName : public IViewControllerData {
public:
    explicit ViewControllerDataWithName(std::string viewName) : m_ViewName(std::move(viewName)) {}
    std::string viewName() const override { return m_ViewName; }
    bool has() const override { return true; }

private:
    std::string m_ViewName;
};

/// Stands beside the base of views that keep such data; see ViewControllerWithData.
class IViewControllerWithData {
public:
    virtual std::shared_ptr<const IViewControllerData> data() const = 0;
    /// False for data that the view can't use: it keeps what it has.
    virtual bool SetData(std::shared_ptr<const IViewControllerData> data) = 0;

protected:
    ~IViewControllerWithData() = default;
};

} // namespace game
