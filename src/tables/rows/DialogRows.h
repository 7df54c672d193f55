/// The story and its diary, the guide, and the collection book.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// A line of a story dialog. Lines play in the order of the file.
struct THDialog : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THDialog, TableHeaderInt)
    int32_t dialogGroup = 0; ///< THDialogGroup
    int32_t step = 0;
    int32_t gender = 0; ///< of the avatar that hears it; 0 for all
    std::string_view name;
    int32_t charImg = 0;      ///< THCharList
    std::string_view emotion; ///< action
    int32_t charPosition = 0;
    std::string_view text; ///< several balloons are separated by "<split>"
    int32_t wave = 0;
    std::string_view bgImg;
    std::string_view soundEffect;
    int32_t messageType = 0;
};

/// A story dialog.
struct THDialogGroup : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THDialogGroup, TableHeaderInt)
    TableEnum::dialog_type type{};
    int32_t value1 = 0;                ///< THQuestList
    TableEnum::dialog_value2 value2{}; ///< moment of the quest's stage
    TableEnum::replay replay{};
    std::string_view desc;
};

/// An entry of the story diary, in the order of the file.
struct THDialogLibrary : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THDialogLibrary, TableHeaderInt)
    int32_t chapter = 0;
    int32_t step = 0;                  ///< episode of a webtoon
    int32_t libraryType = 0;           ///< 1 dialogs, 2 cutscene, 3 video, 4 dialogs and cutscene, 5 webtoon, 6 comic
    int32_t questID = 0;               ///< THQuestList
    TableEnum::dialog_value2 value2{}; ///< dialogs before this moment play before the cutscene
    int32_t rewardQuest = 0;           ///< THQuestList; the chapter's last entry counts
    std::string_view title;
    std::string_view resource;
    std::string_view caption;
};

/// A skill's cut-in; its key is a THCharSkill.
struct THCutSceneTable : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THCutSceneTable, TableHeaderInt)
    float delayTime = 0.0f;
    std::string_view portraitMaterial;
    std::string_view basicPreFab; ///< object template
    std::string_view name;
};

/// Something the guide says.
struct THHushelMessage : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THHushelMessage, TableHeaderInt)
    TableEnum::HushelGuideType conditionType{};
    int32_t conditionValue = 0; ///< day of the week, item type, quest or event, as conditionType says
    int32_t level = 0;
    std::string_view text;
    TableEnum::UILinkType UILinkType{};
    std::string_view directBtn; ///< deep link
    int32_t priority = 0;       ///< smaller first
};

/// A tip on the loading screen.
struct THLoadingTip : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THLoadingTip, TableHeaderInt)
    std::string_view enterSceneName; ///< "Common" for all
    TableEnum::StageType battleType{};
    int32_t level = 0; ///< lowest that sees it
    TableEnum::imageType imageType{};
    int32_t image = 0;
    std::string_view title;
    std::string_view desc;
};

/// A character on a page of the collection book.
struct THGeneralPage : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THGeneralPage, TableHeaderInt)
    int32_t pageID = 0;
    int32_t charID = 0;  ///< THCharList
    int32_t orderID = 0; ///< place on the page
    TableEnum::pageType pageType{};
};

/// A character of a legendary group of the collection book.
struct THLegendaryPage : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THLegendaryPage, TableHeaderInt)
    int32_t legendaryID = 0;
    int32_t materialID = 0; ///< THCharList
    int32_t sortNumber = 0;
};

} // namespace game
