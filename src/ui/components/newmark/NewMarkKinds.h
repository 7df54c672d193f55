/// Badges that count by themselves: mail, full inventories, the season's lucky box, other badges.
#pragma once

#include "state/mail/PostTF.h"
#include "tables/TableEnum.h"
#include "ui/components/newmark/NewMark.h"

namespace game {

class PostNewMarkPrefabParts : public AbstractNewMarkPrefabParts {
    ENGINE_CLASS(PostNewMarkPrefabParts, AbstractNewMarkPrefabParts)

public:
    std::int32_t GetNewCount() override;

private:
    PostTF::PostTab postType = PostTF::PostTab::NONE; // none counts all that is unread
};

/// Shows that the player has points enough for a lucky box.
class NewMarkExchangeLuckyBoxPrefabParts : public AbstractNewMarkAndCountPrefabParts {
    ENGINE_CLASS(NewMarkExchangeLuckyBoxPrefabParts, AbstractNewMarkAndCountPrefabParts)

public:
    std::int32_t GetNewCount() override;

    void SetOldButShowNew() override {}
    void SetOldIfOldButShowNew() override {}
    void SetOld() override {}
};

class FullMarkPrefabParts : public AbstractNewMarkPrefabParts {
    ENGINE_CLASS(FullMarkPrefabParts, AbstractNewMarkPrefabParts)

public:
    std::int32_t GetNewCount() override { return IsFull() ? 1 : 0; }
    /// Whether one of its inventories is.
    bool IsFull() const;

protected:
    bool OnCreateParts() override;

private:
    std::vector<TableEnum::InvenType> m_InvenTypes;
    std::string m_TextKey;
    bool m_PlayAnimation = false;
};

/// On a menu's button: shows what the first of the badges behind it has.
class MultipleNewMark : public AbstractNewMarkPrefabParts {
    ENGINE_CLASS(MultipleNewMark, AbstractNewMarkPrefabParts)

public:
    std::int32_t GetNewCount() override;

private:
    bool hideWhenFull = false; // gives its place to the full mark
    engine::Ref<FullMarkPrefabParts> fullMarkParts;
    std::vector<engine::Ref<AbstractNewMarkPrefabParts>> newMarkList;
};

/// For a list's event that must be bound to something. Lists age their things through the badges.
class NewMarkSetState : public engine::Component {
    ENGINE_CLASS(NewMarkSetState, engine::Component)

public:
    void SetOldState() {}
};

} // namespace game
