#pragma once

#include "platform/Export.h"

#include <QSharedPointer>
#include <QStringList>

class KPluginManager;
class QLibrary;

// Scans paper, through the add-on that knows the machine's scanners. 0 is success; 1 also when there is no
// such add-on.
class CORVANE_EXPORT KScannerLoader
{
public:
    // Tried again until it succeeds. Without a plug-in manager nothing is loaded.
    bool load(KPluginManager* plugins);

    // The context is handed on as it is.
    long getList(KPluginManager* plugins, void* context, QStringList& scanners);
    // The files of what was scanned, by the first scanner or by the one of that name.
    long getImage(KPluginManager* plugins, void* context, QStringList& files);
    long getImageSelected(KPluginManager* plugins, void* context, QString scanner, QStringList& files);

private:
    QSharedPointer<QLibrary> m_library;
};
