#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>
#include <QVector>

class QLibrary;

namespace platform {

// Returns whether this process has loaded a library with this file name. Doesn't load it.
CORVANE_EXPORT bool isLoadedInThisProcess(const QString& fileName);

// Loads a library that can need parts of corvane. A library in another folder doesn't find those that the
// program hasn't loaded so far. Returns false if it can't be loaded.
bool loadWithParts(QLibrary& library);

// Returns the name of the library or program that contains the code or data at address, for example "corvane"
// for this library and its parts.
QString moduleNameOf(const void* address);

// The program or a library that it has loaded, with its place in memory.
struct LoadedModule
{
    QString path;
    quint64 begin = 0;
    quint64 end = 0;
    QByteArray buildId; // the linker's ID for the build; can be empty
};
QVector<LoadedModule> loadedModules();
// Returns the module that contains the code or data at the address. If there is none, the result is empty.
CORVANE_PART_EXPORT LoadedModule loadedModuleAt(quint64 address);

} // namespace platform
