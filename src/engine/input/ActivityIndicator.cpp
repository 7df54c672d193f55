#include "engine/input/ActivityIndicator.h"

#include <SDL.h>

#include <utility>

namespace engine {

namespace {

SDL_Cursor* g_waitingPointer = nullptr;

} // namespace

void ActivityIndicator::Start() {
    if (g_waitingPointer || !SDL_WasInit(SDL_INIT_VIDEO)) return;
    g_waitingPointer = SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_WAIT);
    if (g_waitingPointer) SDL_SetCursor(g_waitingPointer);
}

void ActivityIndicator::Stop() {
    // Freeing the pointer that is shown brings the usual one back.
    if (g_waitingPointer) SDL_FreeCursor(std::exchange(g_waitingPointer, nullptr));
}

} // namespace engine
