/// The one list of the families of trigger components.
#pragma once

namespace game {

class TriggerRegistry;

void RegisterTriggerFamilies(TriggerRegistry& registry);

} // namespace game
