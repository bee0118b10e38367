#include "ui/theme/IKThemeLoaderHook.h"
#include "ui/theme/IKThememLoader.h"
#include "ui/theme/INuvoSkin.h"

// The interfaces' destructors are defined here, so that their type information exists only in this library.
IKThemeLoaderHook::~IKThemeLoaderHook() = default;
IKThememLoader::~IKThememLoader() = default;
INuvoSkin::~INuvoSkin() = default;
