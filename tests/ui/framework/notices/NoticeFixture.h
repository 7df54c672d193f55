// The sample's own interface, with its boxes, lines and cards.
#pragma once

#include "engine/input/Input.h"
#include "engine/platform/Settings.h"
#include "tables/GTableMng.h"
#include "tests/client/RunningClient.h"
#include "ui/framework/manager/Manager.h"

namespace game {

class NoticeTest : public RunningClient {
protected:
    NoticeTest() {
        UI::Manager::Instance();
        m_engine.RunFrame();
    }
};

} // namespace game
