/// MD5 digests of files, as the patch catalogue and the storage of the developers' tools know them. What can't be read
/// has an empty one, which equals no other. Any thread may ask.
#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

namespace game::MD5Hash {

/// 32 small hexadecimal digits, of no more than the file's first `readSize` bytes.
std::string GetMD5HashFromFile(const std::string& path,
                               std::int64_t readSize = std::numeric_limits<std::int64_t>::max());

std::string GetMD5HashAsBase64FromFile(const std::string& path);
std::string GetMD5HashAsBase64FromText(std::string_view text);

} // namespace game::MD5Hash
