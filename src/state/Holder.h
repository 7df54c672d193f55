/// The state holders as everybody reaches them. One that may be absent, before the login or after the end, is asked for
/// with `FindHolder`; the `Instance()` of `GameTimerTF` and of `GlobalResourceTF` is that one's, without a search.
///
///     Holder<QuestTF>().GetPlayingMainQuest();
///     if (const auto quests = FindHolder<QuestTF>()) quests->GetPlayingMainQuest();
#pragma once

#include "state/TFMng.h"

namespace game {

/// Absent while there is no such holder.
template <class T>
engine::Ref<T> FindHolder() {
    return TFMng::Instance().GetTF<T>();
}

/// Looks only while `kept` is empty or its holder is gone, for who asks in every frame.
template <class T>
const engine::Ref<T>& FindHolder(engine::Ref<T>& kept) {
    if (!kept) kept = FindHolder<T>();
    return kept;
}

/// Raises an Error with the holder's name while it isn't there.
template <class T>
T& Holder() {
    return *FindHolder<T>();
}

} // namespace game
