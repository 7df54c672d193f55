#include "client/Client.h"

#include "core/config/Config.h"
#include "core/config/TestConfig.h"
#include "core/log/Debug.h"
#include "engine/animation/AnimationClip.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Error.h"
#include "engine/base/Files.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/widgets/Control.h"
#include "engine/canvas/widgets/Pointer.h"
#include "engine/canvas/widgets/Taps.h"
#include "engine/content/Resources.h"
#include "engine/content/WithheldContent.h"
#include "engine/draw/device/Display.h"
#include "engine/input/Input.h"
#include "engine/input/PretendDevice.h"
#include "engine/models/Model.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Layers.h"
#include "engine/objects/Scenes.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/Sound.h"
#include "net/http/SessionManager.h"
#include "screens/title/ServerErrors.h"
#include "ui/components/lists/TapMeaning.h"

namespace game {

namespace {

engine::FolderSet ChooseFolders(const ClientOptions& options) {
    engine::FolderSet folders =
        options.dataFolder.empty() ? engine::Folders::OnDesktop("client") : engine::Folders::Below(options.dataFolder);
    if (!options.contentFolders.empty()) folders.builtInContent = options.contentFolders.front();
    return folders;
}

MainFrameSettings& BuildSettings() {
    const auto settings = Config::Instance().buildConfig();
    if (!settings) throw engine::Error("The content isn't the client's: it has no settings of the build");
    return *settings;
}

std::string GameName(const ClientOptions& options) {
    for (const std::string& folder : options.contentFolders)
        if (const auto name = engine::Files::Read(folder + "/GameName.txt")) return name->substr(0, name->find('\n'));
    return "Client";
}

void MoveDefault(StringPref& preference, const std::string& address) {
    if (preference.isValueDefault()) preference.SetValue(address);
    preference.SetDefaultValue(address);
}

/// The developer's addresses begin at the servers of this build, unless others are stored.
void PrepareDevelopment(const ClientOptions& options) {
    BuildSettings().SetUseDeveloperOptions(true);
    const std::string& cdn = BuildSettings().cdnURL();
    TestConfig& preferences = Config::Instance().testConfig();
    MoveDefault(preferences.cdnURLPref, cdn);
    MoveDefault(preferences.assetBundleURLPref, cdn + "/fennik/real");
    MoveDefault(preferences.avatarThumbnailRootURLPref, cdn + "/fennik/avatar/thumbnail/dev/Thumbnail");
    if (!options.testServer.empty()) MoveDefault(preferences.webServerURLPref, options.testServer);
}

} // namespace

void RegisterAllAssets() {
    engine::RegisterDrawAssets();
    engine::RegisterCanvasAssets();
    engine::RegisterAnimationAssets();
    engine::RegisterModelAssets();
    engine::RegisterSoundAssets();
}

void NameLayers() {
    // Saved content holds names, cameras hold numbers: an own number may change, a name may not.
    static constexpr const char* names[] = {"Default",
                                            "UI",
                                            "Actor",
                                            "Actor_Exclusive",
                                            "Actor_Ghost",
                                            "Effect",
                                            "Effect_Exclusive",
                                            "Effect_UI",
                                            "Pre_Effect_UI",
                                            "PostUIObject",
                                            "EffectLayer0",
                                            "EffectLayer1",
                                            "EffectLayer2",
                                            "EffectLayer3",
                                            "Terrain",
                                            "Terrain_Transparent",
                                            "Terrain_Exclusive",
                                            "Terrain_ApplyLightmapShade",
                                            "DynamicProp",
                                            "TopLayer",
                                            "Prop",
                                            "HeightDivision",
                                            "AR"};
    for (int layer = 0; layer < static_cast<int>(std::size(names)); ++layer)
        engine::Layers::SetName(layer, names[layer]);
}

struct Client::Parts {
    engine::Engine engine;
    engine::Display display;

    explicit Parts(const ClientOptions& options)
        : display(engine, {.title = GameName(options),
                           .width = options.width,
                           .height = options.height,
                           .samples = options.samples,
                           .drawing = options.drawing,
                           .middle = options.middle}) {}
};

Client::Client(const ClientOptions& options) {
    engine::Folders::Use(ChooseFolders(options));
    engine::Settings::Reload();
    engine::Http::AllowFiles(engine::Folders::BuiltInContent());
    NameLayers();
    engine::Classes::RegisterListed();
    RegisterAllAssets();
    engine::Resources::SetFolders(options.contentFolders);
    engine::Resources::Withhold(Debug::isDebugBuild() ? "" : "Developer/");

    m_parts = std::make_unique<Parts>(options);
    engine::Engine& engine = m_parts->engine;
    engine::Input::Join(engine);
    engine::PretendDevice::Join(engine);
    if (options.hasPretendDevice) engine::PretendDevice::SetMode(engine::PretendDevice::Mode::On);
    engine::Pointer::Join(engine);
    engine::Taps::SetMeaningOf(&TapMeaningOf);
    engine::ClipPlayer::Join(engine);
    engine::Canvas::Join(engine);
    engine::Sound::Join(engine, options.sound == ClientSound::Speakers ? engine::SoundOutput::Speakers
                                                                       : engine::SoundOutput::Stepped);
    engine::Resources::ServeScenes();
    // An earlier client's configuration went with its engine.
    if (!Config::Instance().buildConfig()) Config::Instance().SetBuildConfig(MainFrameSettingsFactory::Get());
    if (!options.server.empty()) BuildSettings().SetCdnURL(options.server);
    if (options.usesSdk) BuildSettings().SetUseZanthorS(*options.usesSdk);
    if (Debug::isDebugBuild()) PrepareDevelopment(options);
    SessionManager::SetErrorCheck(&ServerErrors::CheckHttpPacketError);
    if (options.firstScene.empty()) return;
    const std::shared_ptr<engine::SceneLoad> load = engine::Scenes::Load(options.firstScene);
    engine.RunFrame();
    if (!load->Succeeded())
        throw engine::Error("The content has no scene \"" + options.firstScene + "\" that can be loaded");
}

Client::~Client() = default;

engine::Engine& Client::GetEngine() {
    return m_parts->engine;
}

} // namespace game
