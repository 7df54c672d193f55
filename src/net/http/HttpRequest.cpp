#include "net/http/HttpRequest.h"

namespace game {

CLASS_TABLE(HttpRequest)

} // namespace game
