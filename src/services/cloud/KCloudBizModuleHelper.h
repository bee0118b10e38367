#pragma once

#include "platform/Export.h"

#include <QString>
#include <QVariantMap>

class QObject;

// What the cloud's business module does for other parts of the suite. It is a plug-in; without it every
// answer is empty. Arguments and answers are the module's own.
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

class CORVANE_EXPORT KZarnIpcHelper
{
public:
    // Hands a command line to the cloud service.
    static void kipcBroadcast(const QString& commandLine);
};

} // namespace corvane
