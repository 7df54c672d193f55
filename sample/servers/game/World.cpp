#include "sample/servers/game/World.h"

#include <random>

namespace standin {

bool World::IsLoginKey(UserNo user, const std::string& loginKey) const {
    const auto session = sessions.find(user);
    return session != sessions.end() && !loginKey.empty() && session->second.loginKey == loginKey;
}

std::string MakeSecret(std::size_t length) {
    constexpr std::string_view Letters = "ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnpqrstuvwxyz";
    std::random_device source;
    std::uniform_int_distribution<std::size_t> pick(0, Letters.size() - 1);
    std::string secret;
    while (secret.size() < length)
        secret += Letters[pick(source)];
    return secret;
}

} // namespace standin
