/// What stands in for the phone's native side on a desktop. Nothing of it leaves the machine: players and channels are
/// local, push messages are scheduled but never delivered, crash reports stay in a file of the data folder, and a web
/// view is a sheet with the page's title and address.
///
/// This folder is the one back end of sdk/native/Native.h, and no kit knows of it: a phone's could take its place.
#pragma once

#include "engine/content/json/JsonValue.h"
#include "sdk/core/Result.h"
#include "sdk/native/NativeNames.h"
#include "sdk/native/NativeRegistry.h"

namespace game::Desktop {

/// All the stand-ins. A test may put a function of its own in the place of any of theirs.
NativeRegistry& Natives();

/// The "VERSION" of every stand-in that has one.
inline constexpr const char* Version = "1.0.0";

/// A result of the SDK's own domain.
ZanthorS::Result Success();
ZanthorS::Result Failure(std::int32_t code, std::string message, std::int32_t detailCode = -1);

/// Answers a call of a kit, in the next frame. `keys` is an object with what the reply holds besides its number and
/// result. The number 0 gets no reply, and nobody does before the session is created.
void Reply(std::int32_t handlerNum, const ZanthorS::Result& result = Success(), engine::JsonValue keys = {});
void SetReplyReceiver(std::string objectName);

/// Stages a phone without a network for the session's sign-in.
void SetSignInFailing(bool isFailing);

/// `Keys({{"use", true}, {"count", 3}})`
engine::JsonValue Keys(std::initializer_list<std::pair<std::string_view, engine::JsonValue>> members);

/// That many digits that nobody can guess, out of `digits`.
std::string RandomText(size_t length, std::string_view digits = "0123456789ABCDEF");

} // namespace game::Desktop
