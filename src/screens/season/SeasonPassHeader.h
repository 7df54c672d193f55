/// The player's grade in the season, and how far it is to the next.
#pragma once

#include "net/http/MessageListener.h"
#include "ui/framework/views/View.h"
#include "ui/parts/Pieces.h"

namespace game {

class MyItemSimplePrefabParts;
struct GetQuestRewardResponse;

class SeasonPassHeader : public View, public IMessageListener {
    ENGINE_CLASS(SeasonPassHeader, View)

public:
    void SetSeasonPassTextUI();

    MessageListener* Listener() override { return m_listener.get(); }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    void OnReceiveQuestReward(const GetQuestRewardResponse& response);

    std::unique_ptr<MessageListener> m_listener;
    Parts::ImageRef gauge; // its parent is hidden in a complete season
    Parts::TextRef gradeText;
    Parts::TextRef descText;
    Parts::TextRef exchangePointText;
    engine::Ref<MyItemSimplePrefabParts> itemParts;
    Parts::ObjectRef exchangePointRoot;
    std::int32_t currentSeasonPoint = 0; // as it was last shown
};

} // namespace game
