#include "state/QuestTF.h"

namespace game {

CLASS_TABLE(QuestTF)

} // namespace game
