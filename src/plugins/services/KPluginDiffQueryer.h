#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QStringList>
#include <QVariantMap>

// Asks the service whether it has a patch from a version of a plug-in that is on this machine. Created by
// KPluginDiffQueryManager, which deletes it after the result.
class CORVANE_EXPORT KPluginDiffQueryer : public QObject
{
    Q_OBJECT

public:
    KPluginDiffQueryer(const QString& name, const QString& version)
        : m_name(name)
        , m_version(version)
    {}

    QString name() const { return m_name; }
    QString version() const { return m_version; }
    // Returns whether the user waits for the plug-in.
    bool isManual() const { return m_isManual; }
    // Call before the query is started.
    void setManual(bool isManual) { m_isManual = isManual; }
    // Returns the versions that are on this machine.
    QStringList missed() const { return m_missed; }
    // Call before the query is started.
    void setMissed(const QStringList& versions) { m_missed = versions; }

    QString toString() const;

Q_SIGNALS:
    // Emitted once. If the service can't be reached or doesn't know the plug-in, isAnswered is false and
    // `answer` is empty.
    void queryResult(bool isAnswered, const QVariantMap& answer);

private:
    const QString m_name;
    const QString m_version;
    QStringList m_missed;
    bool m_isManual = false;
};
