/// Shows a comic.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

// TODO: the view itself. Until then there is no reader to hand over.
class WebToonUI : public ViewControllerInMain {
public:
    using ViewCallback = std::function<void(const engine::Ref<WebToonUI>& reader)>;

    struct Options {
        bool needToDownload = false;
        bool transparent = false;
        std::int32_t targetChapter = 0;
        std::int32_t targetpage = 0;
        bool openNextChapter = false;
    };

    static engine::Routine OpenMine(Options options, ViewCallback view, ViewCallback overrideOnBackPressed = {}) {
        co_return;
    }
    static engine::Routine OpenSeasonComic(std::string path, Action closeCallBack, ViewCallback view = {}) {
        closeCallBack();
        co_return;
    }
    void ShowCloseButton(bool show) {}
};

} // namespace game
