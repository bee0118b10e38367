#pragma once

#include <QtGlobal>

// Exports a symbol of the engine's library, which all add-ons that show pages share.
#ifdef webengine_EXPORTS
#define WEBENGINE_EXPORT Q_DECL_EXPORT
#else
#define WEBENGINE_EXPORT Q_DECL_IMPORT
#endif
