#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>
#include <QVector>

namespace platform {

// Whether this process has loaded a library of this file name; nothing is loaded by asking.
CORVANE_EXPORT bool isLoadedInThisProcess(const QString& fileName);

// The name of the library or program that code or data at an address belongs to: "corvane" for this library.
QString moduleNameOf(const void* address);

// The program, or a library that it has loaded, and where it lies in memory.
struct LoadedModule
{
    QString path;
    quint64 begin = 0;
    quint64 end = 0;
    QByteArray buildId; // what the linker has put into it, if anything
};
QVector<LoadedModule> loadedModules();
// The one that code or data belongs to; empty for none.
LoadedModule loadedModuleAt(quint64 address);

} // namespace platform
