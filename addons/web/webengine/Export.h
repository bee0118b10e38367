#pragma once

#include <QtGlobal>

// The engine's library is shared by the add-ons that show pages.
#ifdef webengine_EXPORTS
#define WEBENGINE_EXPORT Q_DECL_EXPORT
#else
#define WEBENGINE_EXPORT Q_DECL_IMPORT
#endif
