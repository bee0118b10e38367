#pragma once

#include "platform/Export.h"

#include <QSharedPointer>
#include <QStringList>

class KPluginManager;
class QLibrary;

// Scans documents with an add-on that finds the machine's scanners. The functions return 0 on success. They
// return 1 if the add-on isn't available, and for some of its errors. They wait for the scanner, so call them
// in a background thread, one at a time.
class CORVANE_EXPORT KScannerLoader
{
public:
    // Loads the add-on, unless `plugins` is null. If that fails, the next call tries again.
    bool load(KPluginManager* plugins);

    // Lists the names of the scanners. `context` is passed to the add-on unchanged.
    long getList(KPluginManager* plugins, void* context, QStringList& scanners);
    // Scans one sheet with the first scanner, also if it has a feeder, and returns the image files.
    long getImage(KPluginManager* plugins, void* context, QStringList& files);
    // Scans one sheet with the scanner of that name and returns the image files.
    long getImageSelected(KPluginManager* plugins, void* context, QString scanner, QStringList& files);

private:
    QSharedPointer<QLibrary> m_library;
};
