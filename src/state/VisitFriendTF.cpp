#include "state/VisitFriendTF.h"

namespace game {

CLASS_TABLE(VisitFriendTF)

} // namespace game
