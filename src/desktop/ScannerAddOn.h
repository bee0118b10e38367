#pragma once

#include <QStringList>

// The functions of the add-on "kscanner". They return 0 on success. `context` isn't used.
extern "C" {
Q_DECL_EXPORT long getScannarList(void* context, QStringList* names);
Q_DECL_EXPORT long getImageFromScanner(void* context, QStringList* files);
Q_DECL_EXPORT qint32 getImageFromSelectedScanner(void* context, QString name, QStringList* files);
}
