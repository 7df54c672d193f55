/// Takes pictures of content as the engine loads and draws it.
#pragma once

#include "Solids.h"
#include "engine/objects/GameObject.h"

#include <memory>

/// One exists at a time. It knows the files that were there when it was made.
class Studio {
public:
    struct Shot {
        Knot subject;       ///< The ball that fills the picture's height.
        float turn = 0.0f;  ///< Degrees that the camera has gone around from the front, towards the subject's right.
        float above = 8.0f; ///< Degrees that it looks down.
        int width = 256;
        int height = 256;
    };

    explicit Studio(const std::string& contentFolder);
    ~Studio();

    /// A copy of a template, at the origin. Raises an Error if it doesn't load.
    engine::Ref<engine::GameObject> Show(const std::string& path);
    /// One mesh, by daylight: for what has a template that only the game can load.
    void Show(const std::string& mesh, const std::vector<std::string>& materials);
    /// Removes all that was shown.
    void Clear();
    /// Takes a picture with smooth edges, on a clear ground.
    engine::Picture Take(const Shot& shot);
    /// A square picture that all that is shown just fills. It must be in sight in the shot.
    engine::Picture TakeClose(Shot shot);

private:
    struct Parts;
    std::unique_ptr<Parts> m_parts;
};

/// Pictures of one size in rows on a plain ground, to look many over at once.
engine::Picture ContactSheet(const std::vector<engine::Picture>& pictures, int columns);
