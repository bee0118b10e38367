#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QString>
#include <QVector>

class QLibrary;

namespace platform {

// Returns whether this process has loaded a library with this file name. Doesn't load it.
CORVANE_EXPORT bool isLoadedInThisProcess(const QString& fileName);

// Loads a library that may need parts of corvane. If the library can't find these parts itself, for example
// because it is in another folder, loads them first. Returns false if the library can't be loaded.
bool loadWithParts(QLibrary& library);

// Returns the name of the library or program that contains the code or data at `address`, for example
// "corvane" for this library and its parts.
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
