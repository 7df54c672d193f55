#include "screens/settings/ChannelOption.h"

#include "tables/localize/LocalizeText.h"

namespace game {

CLASS_TABLE(ChannelOption, NEEDED_FIELD(pid), METHOD(SetPID))

void ChannelOption::SetPID(std::string playerID) {
    pid->SetText(std::move(playerID));
}

} // namespace game
