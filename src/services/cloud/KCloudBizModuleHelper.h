#pragma once

#include "platform/Export.h"

#include <QString>
#include <QVariantMap>

class QObject;

// Calls the cloud's business module for other components of the suite. The module is a plug-in; without it,
// the functions return empty values. The module defines the arguments and results.
class CORVANE_EXPORT KCloudBizModuleHelper
{
public:
    static QString uploadLocalFile(const QString& first, const QString& second, QObject* receiver,
                                   const QString& fourth, const QString& fifth);
    static QString shareFileMakeLinks(const QString& first, QObject* receiver, const QString& member,
                                      bool fourth, QString fifth, qint64 sixth, QString seventh, int eighth,
                                      QString ninth, bool tenth);
    static QString execExtensionFunc(const QString& name, const QVariantMap& parameters, QObject* receiver,
                                     const QString& member);
};

namespace corvane {

// Sends messages to the cloud service.
class CORVANE_EXPORT KZarnIpcHelper
{
public:
    // Sends a command line to the cloud service.
    static void kipcBroadcast(const QString& commandLine);
};

} // namespace corvane
