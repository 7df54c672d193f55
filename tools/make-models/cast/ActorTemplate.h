/// What makes a character's figure an actor of the game: the text of its template.
#pragma once

#include "Character.h"

#include <string>

/// `figure` and `faceTextures` are asset paths; `whole` is all of its skin, at rest.
std::string ActorTemplate(const Character& character, const std::string& figure, const std::string& faceTextures,
                          const Surface& whole);
