#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QString>

// Reports that a program of the suite has started or is about to end. Call from one thread only. The reports
// are sent in the background. Programs that don't show documents report nothing.
class CORVANE_EXPORT KAppLifeInfoHelper
{
public:
    KAppLifeInfoHelper() = delete;

    // extraValues replace the standard values with the same keys.
    static void sendStart(const QString& applicationName, const QHash<QString, QString>& extraValues = {});
    static void sendEnd(const QString& applicationName);
};
