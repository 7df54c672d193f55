/// MD5 digests of files, as the patch catalogue and the storage of the developers' tools know them. What can't be read
/// has an empty one, which equals no other. Any thread may ask.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace game::MD5Hash {

/// 32 small hexadecimal digits.
std::string GetMD5HashFromFile(const std::string& path);
/// Of the first bytes alone, in capital digits.
std::string GetForwardMD5(const std::string& path, std::int64_t readSize);

std::string GetMD5HashAsBase64FromFile(const std::string& path);
std::string GetMD5HashAsBase64FromText(std::string_view text);

} // namespace game::MD5Hash
