#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QString>

// Programs of the suite report their own start and end here, from one thread. The work is done in the
// background; programs that show no documents report nothing.
class CORVANE_EXPORT KAppLifeInfoHelper
{
public:
    KAppLifeInfoHelper() = delete;

    // The extra values count over those that every start has.
    static void sendStart(const QString& applicationName, const QHash<QString, QString>& extraValues = {});
    static void sendEnd(const QString& applicationName);
};
