#include "state/UserInfoTF.h"

namespace game {

CLASS_TABLE(UserInfoTF)

} // namespace game
