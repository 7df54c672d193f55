// Writes the first draft of a view's template from the class of the view.

#include "client/Client.h"
#include "engine/base/Files.h"
#include "engine/content/Resources.h"
#include "engine/objects/Engine.h"
#include "ui/framework/making/ViewDraft.h"
#include "ui/framework/views/View.h"

#include <cstdio>

namespace {

int Fail(const std::string& message) {
    std::fprintf(stderr, "%s\n", message.c_str());
    return 1;
}

} // namespace

int main(int argumentCount, char** arguments) {
    if (argumentCount != 3) {
        std::fputs("draft_view CLASS CONTENT\n"
                   "  CLASS    the view's class, as ShopUI\n"
                   "  CONTENT  the folder of the built-in content; the draft becomes UI/CLASS.prefab in it\n",
                   stderr);
        return 2;
    }
    const std::string className = arguments[1];
    const std::string content = arguments[2];
    const std::string file = content + "/UI/" + className + ".prefab";
    const engine::Engine engine;
    game::NameLayers();
    engine::Classes::RegisterListed();
    game::RegisterAllAssets();
    engine::Resources::SetFolders({content});

    const engine::ClassTable* viewClass = engine::Classes::Find(className);
    if (!viewClass || !viewClass->Is(game::View::Class()) || !viewClass->make)
        return Fail("there is no view class \"" + className + "\" that a template can make");
    if (engine::Files::Exists(file)) return Fail(file + " is there already");
    if (!engine::Files::MakeFolders(content + "/UI") || !engine::Files::Write(file, game::DraftView(*viewClass)))
        return Fail(file + " can't be written");
    std::printf(
        "%s\nfor the view table:\n"
        "    { m_ItemName = \"%s\", m_ResourcePath = \"UI/%s\", m_ViewClassName = \"%s\", m_IsBuiltIn = true }\n",
        file.c_str(), className.c_str(), className.c_str(), className.c_str());
    return 0;
}
