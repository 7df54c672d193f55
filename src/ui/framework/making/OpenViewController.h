/// Opens a view, named on the template, when a button on its object or below is clicked.
#pragma once

#include "ui/framework/making/ButtonListener.h"
#include "ui/framework/views/ViewController.h"

namespace game {

/// Whatever opens something when it is touched.
class IOpenController {
public:
    virtual void Open() = 0;

protected:
    ~IOpenController() = default;
};

class OpenViewController : public ButtonListener, public IOpenController {
    ENGINE_CLASS(OpenViewController, ButtonListener)

public:
    void Open() override;
    /// Ends when the view is open.
    engine::Routine OpenCurrentViewAsync();
    void OnClick() override;
    void OnTouch();

    /// Whether a BlockOpenViewController above the object keeps views of that name from being opened.
    static bool IsBlocked(const engine::GameObject& object, std::string_view viewName);
    /// Opens a view on behalf of an object, unless that is blocked. The callback gets the view before it opens.
    static engine::Routine OpenViewStatic(engine::Ref<engine::GameObject> object, std::string viewName,
                                          std::function<void(const engine::Ref<ViewController>&)> callback = {});

    const std::string& ViewName() const { return viewName; }

protected:
    virtual void OpenView(ViewController& view);
    virtual void OnOpenViewController(ViewController& view) {}
    /// Whether the player is at the view already. What lies beside a screen can still be touched.
    virtual bool IsInFront() const;

    void OnCreate() override;
    void OnFrame() override;

    std::string guid; // of the view's template, for the authors' tools
    std::string viewName;
    bool skipWhenCreateAnythingUI = false;
    bool waitLobbyActorJobComplete = false;
    bool withTween = true;

private:
    bool m_processing = false;
    bool m_hasAppeared = false; // the view around it
    std::vector<engine::Ref<engine::Button>> m_blockedButtons;
};

/// With parameters that the template gives.
class OpenViewControllerWithParameters : public OpenViewController {
    ENGINE_CLASS(OpenViewControllerWithParameters, OpenViewController)

public:
    struct Parameter {
        ENGINE_RECORD(Parameter)

        std::string key;
        std::string value;
    };
    /// The first of several with the same key counts.
    ViewParameters GetParameters() const;

protected:
    void OpenView(ViewController& view) override;
    bool IsInFront() const override { return false; } // others may have other parameters

private:
    std::vector<Parameter> parameters;
};

} // namespace game
