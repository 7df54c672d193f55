/// The title at the top of a screen, and the holders by which screens show one.
#pragma once

#include "ui/framework/widgets/PrefabParts.h"

namespace game {

class LocalizeText;

// The base of the titles below, which add a bar or a second text. The holders rely on it for
// `SetTitleByTableID`.
class TopTitle : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(TopTitle, BindFiendsByViewTableEditor)

public:
    /// False for an empty id.
    bool SetTitleByTableID(const std::string& title);

private:
    engine::Ref<LocalizeText> titleText;
};

class TopTitleBar : public TopTitle {
    ENGINE_CLASS(TopTitleBar, TopTitle)

public:
    // The values are places in `barObjects`, so they must stay in step with the order of that
    // list.
    enum class BarType : std::int32_t { Normal = 0, Simple = 1 };

    void SetBarType(BarType barType);

private:
    std::vector<engine::Ref<engine::GameObject>> barObjects; // one for each type
};
ENGINE_ENUM(TopTitleBar::BarType)

class TopTitleScroll : public TopTitle {
    ENGINE_CLASS(TopTitleScroll, TopTitle)

public:
    // False for an empty id, which leaves the text unchanged.
    bool SetContentTitleByTableID(const std::string& title);

private:
    engine::Ref<LocalizeText> contentText;
};

/// `T` is a TopTitle.
template <class T>
class TopTitlePrefabParts : public PrefabPartsWithType<T> {
public:
    // False without the component as well as for an empty id, so true means that the text was set.
    bool SetTitleByTableID(const std::string& id) {
        const engine::Ref<T> parts = this->PartsComponent();
        return parts && parts->SetTitleByTableID(id);
    }

protected:
    // Gives the component the holder's `title`; an empty one changes nothing. An override calls
    // this first and then applies its own settings.
    bool OnCreateParts() override {
        this->PartsComponent()->SetTitleByTableID(title);
        return true;
    }

    std::string title; // a text's id
};

class TopTitleBarPrefabParts : public TopTitlePrefabParts<TopTitleBar> {
    ENGINE_CLASS(TopTitleBarPrefabParts, TopTitlePrefabParts<TopTitleBar>)

public:
    // The type isn't stored in `barType`: it reaches only a bar that is there now, and
    // `OnCreateParts` applies the field.
    void SetBarType(TopTitleBar::BarType type);

protected:
    bool OnCreateParts() override;

private:
    TopTitleBar::BarType barType = TopTitleBar::BarType::Normal;
};

class TopTitleScrollPrefabParts : public TopTitlePrefabParts<TopTitleScroll> {
    ENGINE_CLASS(TopTitleScrollPrefabParts, TopTitlePrefabParts<TopTitleScroll>)

public:
    // Needs the component too: false without it. The id isn't stored in `contentTitle`.
    bool SetContentTitleByTableID(const std::string& id);

protected:
    bool OnCreateParts() override;

private:
    std::string contentTitle; // a text's id
};

} // namespace game
