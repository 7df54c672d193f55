/// The base of the screens that show one chapter. The top bar, a link or a battle may take the player from there to
/// other chapters. So the screen remembers which one it was opened for, and chooses that again whenever it appears.
///
///     class WeeklyDungeonUI : public ChapterScreen<ViewControllerInMain> {
///         ENGINE_CLASS(WeeklyDungeonUI, ChapterScreen<ViewControllerInMain>)
#pragma once

#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "ui/framework/views/ViewController.h"
#include "ui/framework/views/ViewControllerData.h"

namespace game {

/// With it the screen comes back after a battle.
struct ChapterScreenData : ViewControllerDataWithName {
    ChapterScreenData(std::string viewName, std::int32_t chapter)
        : ViewControllerDataWithName(std::move(viewName)), chapterID(chapter) {}

    std::int32_t chapterID;
};

template <class Screen>
class ChapterScreen : public Screen, public IViewControllerWithData {
public:
    std::shared_ptr<const IViewControllerData> data() const override { return m_data; }
    bool SetData(std::shared_ptr<const IViewControllerData> data) override {
        const auto chapter = std::dynamic_pointer_cast<const ChapterScreenData>(data);
        if (chapter) m_data = chapter;
        return chapter != nullptr;
    }
    /// A link calls it for all screens on its way, before the player has been to any. The chapter that the link names
    /// holds, whatever else was chosen while the screen was made.
    void SetParameters(const ViewParameters& parameters) override {
        RememberChapter(GetIntParameter(parameters, "initialChapterID").value_or(StageTF::INVALID_CHAPTER_ID));
        Screen::SetParameters(parameters);
    }

protected:
    void OnViewWillAppear(bool first) override {
        RememberChapter();
        Holder<StageTF>().ChooseChapter(m_data->chapterID);
        Screen::OnViewWillAppear(first);
    }
    void OnViewDidDisappear(bool last) override {
        Screen::OnViewDidDisappear(last);
        if (last) m_data = nullptr; // the pool may hand the screen out for another chapter
    }

private:
    void RememberChapter(std::int32_t linkedChapterID = StageTF::INVALID_CHAPTER_ID) {
        if (m_data) return;
        m_data = std::make_shared<ChapterScreenData>(
            std::string(this->GetClass().name),
            linkedChapterID != StageTF::INVALID_CHAPTER_ID ? linkedChapterID : Holder<StageTF>().ChapterID());
    }

    std::shared_ptr<const ChapterScreenData> m_data;
};

} // namespace game
