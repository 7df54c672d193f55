/// Faces: a sheet of expressions, and the patch on a head that shows one of them.
#pragma once

#include "Sculpture.h"

/// The cells of every sheet, in rows from the upper left. The game counts them from 1.
enum class Expression { Idle, Blink, Happy, Angry, Hurt, Dizzy, Surprised, Sad, Talk };
inline constexpr int SheetSide = 3;

enum class Eyes { Round, Lashes, Bold, Sleepy, Glaring };
enum class Mouth { Smile, Muzzle, Fang, Jagged, None };
enum class Cheeks { Rosy, Freckled, Plain };

/// All but `center` and `reach` is measured on the patch, from -1 to 1.
struct Face {
    Vector2 center = {}; ///< On the model, as seen from the front.
    float reach = 0.3f;  ///< Half the patch's side.
    Eyes eyes = Eyes::Round;
    Rgb iris = 0x8A4B2A;
    float eyeSize = 1.0f;
    float eyeSpacing = 0.47f;
    Mouth mouth = Mouth::Smile;
    float mouthHeight = -0.34f;
    Cheeks cheeks = Cheeks::Rosy;
};

engine::Picture ExpressionSheet(const Face& face);
/// The face lies on the front of the piece, and bends with it.
Surface FacePatch(const Face& face, const Piece& head);
