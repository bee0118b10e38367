#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QStringList>
#include <QVariantMap>

// The question of one plug-in whether there is a patch from a version that lies here. Made by the manager of
// these questions, which deletes it after the answer.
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
    // Both are set before the question is started.
    bool isManual() const { return m_isManual; }
    void setManual(bool isManual) { m_isManual = isManual; }
    // The versions that lie here.
    QStringList missed() const { return m_missed; }
    void setMissed(const QStringList& versions) { m_missed = versions; }

    QString toString() const;

Q_SIGNALS:
    // Once; false and nothing when the service doesn't know or can't be asked.
    void queryResult(bool isAnswered, const QVariantMap& answer);

private:
    const QString m_name;
    const QString m_version;
    QStringList m_missed;
    bool m_isManual = false;
};
