/*
 * Creates and destroys the single AppManager on request. The QPointer becomes null on deletion, so
 * repeated calls are harmless and a new manager can follow.
 */
#include "AppManager.h"

#include <QPointer>

static QPointer<AppManager> manager;

extern "C" {

Q_DECL_EXPORT void CreateAppImplInst()
{
    if (!manager)
        manager = new AppManager;
}

Q_DECL_EXPORT void DestroyAppImplInst()
{
    delete manager;
}
}
