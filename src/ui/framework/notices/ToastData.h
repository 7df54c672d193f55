/// A card that tells what another player did.
#pragma once

#include "engine/classes/ClassTable.h"
#include "engine/classes/EnumTable.h"
#include "records/ComponentItemData.h"

#include <functional>

namespace game {

struct ChatResNotifyFriendlyMatch;
struct WantedStageInfo;

enum class ToastType : std::int32_t { WantedDungeon = 1, FriendlyMatchRequest = 2, All = 999 };
ENGINE_ENUM(ToastType)

/// How a card went without being touched.
enum class ToastEnd { Dismissed, TimedOut };
ENGINE_ENUM(ToastEnd)

class ToastData : public ComponentItemData {
    ENGINE_RECORD(ToastData)

public:
    static std::shared_ptr<ToastData> Make(const WantedStageInfo& info);
    static std::shared_ptr<ToastData> Make(const ChatResNotifyFriendlyMatch& notice);

    std::string_view prefix() const override { return "ToastItem"; }
    /// Equal toasts tell of the same event, whoever it was that told of it.
    bool operator==(const ToastData& other) const;

    /// Seconds that the card stays from now on.
    float GetPopupTime() const;
    void ClickToast() const;
    void SkipToast(ToastEnd end);

    ToastType toastType = ToastType::WantedDungeon;
    std::string title;
    std::string desc1;
    std::string desc2;
    std::int64_t receiveTime = 0; ///< When it happened, by the server's clock; 0 shows no time.
    std::int64_t ownerUsn = 0;    ///< The other player.

    // These aren't stored.

    std::string portrait; ///< Of the creature that the card is about; a path as tables have it.
    std::function<void()> clickCallback;
    std::function<void(ToastEnd)> skipCallback;
    float toastPopupTime = 0.0f;
    bool callSkip = false; ///< It was dismissed.
};

using ToastDataRef = std::shared_ptr<ToastData>;

} // namespace game
