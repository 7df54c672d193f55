/// Where the client looks for its servers until a build's settings or a developer say otherwise.
#pragma once

namespace game::DefaultAddresses {

inline constexpr const char* CDN = "http://localhost:8080/fennik";
inline constexpr const char* AssetBundles = "http://localhost:8080/fennik/real";
inline constexpr const char* AvatarThumbnails = "http://localhost:8080/fennik/avatar/thumbnail/dev/Thumbnail";
inline constexpr const char* GameServer = "http://localhost:8081/ZT/RQ";

} // namespace game::DefaultAddresses
