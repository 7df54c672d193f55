#include "screens/social/CommunityUI.h"

#include "assets/thumbnails/ThumbnailTF.h"
#include "core/CustomEventManager.h"
#include "engine/base/NumberParse.h"
#include "state/FriendsInfoTF.h"
#include "state/Holder.h"
#include "ui/components/tabs/TabView.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {

CLASS_TABLE(CommunityUI, NEEDED_FIELD(tabView))

engine::Routine CommunityUI::OpenMine() {
    return CreateAndOpenView<CommunityUI>();
}

void CommunityUI::SetParameters(const ViewParameters& parameters) {
    Base::SetParameters(parameters);
    if (const auto tab = parameters.find("tabIndex"); tab != parameters.end())
        m_firstTabIndex = engine::ParseInt32(tab->second).value_or(m_firstTabIndex);
}

void CommunityUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (m_firstTabIndex != NoTab) tabView->OnClickTabByIndex(m_firstTabIndex);
}

void CommunityUI::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::RefreshHushelGuide);
}

void CommunityUI::OnViewDestroy() {
    Base::OnViewDestroy();
    if (const auto thumbnails = FindHolder<ThumbnailTF>()) thumbnails->ClearCache();
    if (const auto friends = FindHolder<FriendsInfoTF>()) friends->GetTypedFriendsList(FriendType::Recommend).clear();
}

} // namespace game
