/// Shows a comic.
#pragma once

#include "engine/objects/Routine.h"
#include "ui/framework/Action.h"

#include <string>

namespace game {

// TODO: the view itself.
class WebToonUI {
public:
    static engine::Routine OpenSeasonComic(std::string path, Action closeCallBack) {
        closeCallBack();
        co_return;
    }
};

} // namespace game
