#pragma once

#include "platform/Export.h"
#include "services/telemetry/KDcProbability.h"

#include <QHash>
#include <QPair>
#include <QString>

// A usage event that is posted when the object is destroyed. Each copy posts the event too.
class CORVANE_EXPORT KPostGeneralEvent
{
public:
    explicit KPostGeneralEvent(const QString& name);
    ~KPostGeneralEvent();
    KPostGeneralEvent(const KPostGeneralEvent&) = default;
    KPostGeneralEvent& operator=(const KPostGeneralEvent&) = default;

    // Adds a value. Does nothing if `key` is empty.
    void insert(const QString& key, const QString& value);
    void insert(const QPair<QString, QString>& pair);

private:
    QString m_name;
    QHash<QString, QString> m_values;
};

// Posts an event at random: on average, in `hits` out of `total` calls.
CORVANE_EXPORT void postSampledGeneralEvent(const QString& name, const QHash<QString, QString>& values,
                                            unsigned hits, unsigned total);

// Posts an event, for code that can't use the classes. Returns false and posts nothing until usage reports
// have started.
extern "C" CORVANE_EXPORT bool _corvane_kdcinfo_postGeneralEvent(const char16_t* name,
                                                                 const char16_t* const* keys,
                                                                 const char16_t* const* values,
                                                                 unsigned count, unsigned a, unsigned b,
                                                                 KDcProbability probability);
