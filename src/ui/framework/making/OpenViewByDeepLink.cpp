#include "ui/framework/making/OpenViewByDeepLink.h"

#include "ui/framework/making/DeepLinkManager.h"

namespace game {

CLASS_TABLE(OpenViewByDeepLink, FIELD(deeplink), FIELD(isAsync), FIELD(useTween))

void OpenViewByDeepLink::OnClick() {
    if (deeplink.empty()) return;
    const Tween tween = useTween ? Tween::Yes : Tween::No;
    if (isAsync)
        DeepLinkManager::MoveWithDeepLinkAsync(deeplink, tween);
    else
        DeepLinkManager::MoveWithDeepLink(deeplink, tween);
}

} // namespace game
