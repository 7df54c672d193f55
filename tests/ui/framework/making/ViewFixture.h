// A small interface with a main and a popup stack, and views of its own.
#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/content/Resources.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Settings.h"
#include "tests/engine/platform/TemporaryFolder.h"
#include "tests/tables/TableFixture.h"
#include "ui/framework/loading/LoadingIndicator.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewControllerGroup.h"

namespace game {

/// A screen that can show a cupboard as a part of itself.
class Room : public ViewControllerInMain {
    ENGINE_CLASS(Room, ViewControllerInMain)

public:
    bool MoveToSubContent(std::string_view name) override {
        if (name == "Cupboard") cupboardIsOpen = true;
        return name == "Cupboard";
    }
    void SetParameters(const ViewParameters& given) override { parameters = given; }

    bool cupboardIsOpen = false;
    ViewParameters parameters;
};
inline CLASS_TABLE(Room)

    class Popup : public ViewControllerInModal {
    ENGINE_CLASS(Popup, ViewControllerInModal)

public:
    int answer = 0;
};
inline CLASS_TABLE(Popup)

    class ViewTest : public TableTest {
protected:
    ViewTest() {
        static const bool isRegistered = [] {
            static const engine::ClassTable* const classes[] = {&UI::Manager::Class(), &ViewControllerGroup::Class(),
                                                                &ViewControllerStack::Class(), &Room::Class(),
                                                                &Popup::Class()};
            engine::Classes::RegisterListed();
            engine::Classes::Register(classes);
            return true;
        }();
        EXPECT_TRUE(isRegistered);
        engine::Folders::Use(engine::Folders::Below(m_folder.Path()));
        engine::Settings::Reload();
        m_folder.Write("Content/UIManager.prefab", R"(object UIManager {
            UI.Manager {
                m_LoadingManager = @Loading:LoadingManager
                m_PreventDoubleClickManager = @/:PreventDoubleClickManager
            }
            PreventDoubleClickManager {}
            object Loading {
                LoadingManager {
                    m_LoadingIndicator = @Indicator:LoadingIndicator
                    m_UILoadingIndicator = @UIIndicator:UILoadingIndicator
                }
                object Indicator {
                    LoadingIndicator { dots = [@Dot1, @Dot2] }
                    object Dot1 {}
                    object Dot2 {}
                }
                object UIIndicator {
                    UILoadingIndicator { transformOfTweenPlayer = @Ring, parentOfTweenPlayer = @UIIndicator }
                    object Ring {}
                }
            }
        })");
        m_folder.Write("Content/ViewControllerGroup.prefab", R"(object ViewControllerGroup {
            Canvas {}
            CanvasGroup {}
            ViewControllerGroup {
                canvas = @/:Canvas, canvasGroup = @/:CanvasGroup, root = @/, main = @Main:ViewControllerStack, modal = @Modal:ViewControllerStack
            }
            object Main { ViewControllerStack {} }
            object Modal { ViewControllerStack { useMultipleViews = true } }
        })");
        m_folder.Write("Content/UI/Room.prefab", "object Room { Room {} }");
        m_folder.Write("Content/UI/Popup.prefab", "object Popup { Popup { transparent = true } }");
        m_folder.Write("Content/Table/ViewTable.asset", R"(ViewTable { m_Views = [
            { m_ItemName = "Room", m_ResourcePath = "UI/Room", m_IsBuiltIn = true }
            { m_ItemName = "Attic", m_ResourcePath = "UI/Room", m_IsBuiltIn = true }
            { m_ItemName = "Popup", m_ResourcePath = "UI/Popup", m_IsBuiltIn = true }
            { m_ItemName = "Cell", m_ResourcePath = "UI/Cell", m_IsBuiltIn = true }
            { m_ItemName = "Dial", m_ResourcePath = "UI/Dial", m_AssetPath = "Assets/Dial.prefab", m_ViewClassName = "Dial", m_IsBuiltIn = true }
            { m_ItemName = "Ruin", m_ResourcePath = "UI/Ruin", m_IsBuiltIn = true }
        ] })");
        engine::Resources::SetFolders({m_folder.Path() + "/Content"});
        UI::Manager::Instance();
    }

    void Wait(const std::shared_ptr<engine::AsyncOperation>& operation) {
        WaitUntil([&] { return !operation->keepWaiting(); });
    }
    /// From the next frame on.
    bool TakesTouches() {
        m_engine.RunFrame();
        return UI::Manager::IsEnableTouch();
    }

    /// The names of the views on the main stack, from the bottom up.
    static std::string MainPath() { return UI::Manager::main()->GetDeepLink(); }
    static engine::Ref<LoadingIndicator> Indicator() { return UI::Manager::loadingManager()->loadingIndicator(); }

    TemporaryFolder m_folder;
};

} // namespace game
