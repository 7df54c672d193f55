/// The client as a whole: the engine, the window, and everything that the game's scenes find by name.
#pragma once

#include "engine/draw/device/Display.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

enum class ClientSound { Speakers, Silent };

struct ClientOptions {
    std::vector<std::string> contentFolders; ///< built-in content, the first one's files before the others'
    std::string dataFolder;                  ///< empty: the system's customary place
    std::string firstScene = "FirstScene";   ///< empty: none
    std::string server = {};                 ///< address of the CDN; empty: as the build's settings say
    std::string testServer = {};             ///< address of the developers' game server; empty: the default
    std::optional<bool> usesSdk = {};        ///< the platform SDK; none: as the build's settings say
    int width = 720;
    int height = 1280;
    int samples = 1; ///< How many samples a pixel has: 4 gives smooth edges.
    engine::Drawing drawing = engine::Drawing::EveryFrame;
    float middle = 0.5f; ///< The window's, from the left edge of the monitor (0) to the right one (1).
    ClientSound sound = ClientSound::Speakers;
    bool hasPretendDevice = false; ///< A phone's camera and sensors: engine/input/PretendDevice.h.
};
void RegisterAllAssets();
/// The names of the layers that cameras and rays go by.
void NameLayers();

class Client {
public:
    /// Runs the first frame, which loads the first scene. Raises an Error without that scene or a display.
    explicit Client(const ClientOptions& options);
    ~Client();
    Client(const Client&) = delete;
    Client& operator=(const Client&) = delete;

    engine::Engine& GetEngine();

private:
    struct Parts;
    std::unique_ptr<Parts> m_parts;
};

} // namespace game
