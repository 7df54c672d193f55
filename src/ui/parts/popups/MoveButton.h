/// One of the routes that the move popup offers: a place where an item can be got, a stage, a reason for a lock.
#pragma once

#include "records/ComponentItemData.h"

namespace game {

/// How one image of the cell is set.
struct MoveButtonSpriteData {
    enum class ShowState : std::int32_t {
        Default = 0, ///< as the template has it
        Hide = 1,
        Show = 2,
    };

    static const MoveButtonSpriteData DEFAULT;
    static const MoveButtonSpriteData HIDE;

    ShowState showState = ShowState::Default;
    std::string spriteAtlasName = {};
    std::string spriteName = {};
};

inline const MoveButtonSpriteData MoveButtonSpriteData::DEFAULT{};
inline const MoveButtonSpriteData MoveButtonSpriteData::HIDE{ShowState::Hide};

/// Each kind of route derives from it, and decides what the go button does.
class MoveButtonViewData : public ComponentItemData {
public:
    std::string_view prefix() const override { return "MoveButton"; }
    virtual void Invoke() {}
    /// For a click on the button while it isn't interactable.
    virtual void InvokeImpossible() {}

    MoveButtonSpriteData background;
    MoveButtonSpriteData backgroundColor;
    MoveButtonSpriteData bullet;
    std::string topDescription; ///< A text's key, as the title; empty for no such line.
    std::string title;
    bool showGoButton = false;
    bool interactable = false;
    bool isNew = false;
};

// TODO: the cell MoveButton, which names the two as its SpriteData and ViewData; sprite data from an asset path.

} // namespace game
