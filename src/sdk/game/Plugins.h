/// The shared bridges to the platform, each made at its first use.
#pragma once

namespace game {

class NativeUtilityBase;
class QZZanthorS;

class Plugins {
public:
    static NativeUtilityBase& utility();
    static QZZanthorS& zanthorS();
};

} // namespace game
