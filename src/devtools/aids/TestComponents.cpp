#include "devtools/aids/TestComponents.h"

#include "battle/actors/QZActor.h"
#include "engine/canvas/SceneLabel.h"
#include "engine/content/Resources.h"
#include "engine/draw/assets/Texture.h"
#include "engine/draw/scene/MeshRenderer.h"

namespace game {

CLASS_TABLE(ColCheck, FIELD(type), FIELD(targetObj), FIELD(testActor), FIELD(velocity), FIELD(resistance),
            FIELD(textMesh), FIELD(meshRenderer))
CLASS_TABLE(TestFontScript)

void ColCheck::OnFrame() {
    textMesh = Owner().GetComponent<engine::SceneLabel>();
    meshRenderer = Owner().GetComponent<engine::MeshRenderer>();
}

void TestFontScript::OnCreate() {
    const auto atlas = engine::Resources::Load<engine::Texture>("Font/Variants/ko-kr/combineFontAtlas");
    const engine::TextHolder* const label = Owner().FindInterface<engine::TextHolder>();
    if (label && label->GetFont()) label->GetFont()->SetGlyphTexture(atlas);
}

engine::Routine TestFontScript::WaitOneFrame() {
    co_await engine::NextFrame();
}

} // namespace game
