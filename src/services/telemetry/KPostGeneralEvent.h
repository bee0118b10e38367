#pragma once

#include "platform/Export.h"
#include "services/telemetry/KDcProbability.h"

#include <QHash>
#include <QPair>
#include <QString>

// A usage event that is filled bit by bit and posted at the end of its scope. Each copy posts, too.
class CORVANE_EXPORT KPostGeneralEvent
{
public:
    explicit KPostGeneralEvent(const QString& name);
    ~KPostGeneralEvent();
    KPostGeneralEvent(const KPostGeneralEvent&) = default;
    KPostGeneralEvent& operator=(const KPostGeneralEvent&) = default;

    // Without a key nothing is added.
    void insert(const QString& key, const QString& value);
    void insert(const QPair<QString, QString>& pair);

private:
    QString m_name;
    QHash<QString, QString> m_values;
};

// Posts the event for so many calls out of the total, chosen at random.
CORVANE_EXPORT void postSampledGeneralEvent(const QString& name, const QHash<QString, QString>& values,
                                            unsigned hits, unsigned total);

// For code that doesn't know the classes. False, and nothing is posted, until the collection has started.
extern "C" CORVANE_EXPORT bool _corvane_kdcinfo_postGeneralEvent(const char16_t* name,
                                                                 const char16_t* const* keys,
                                                                 const char16_t* const* values,
                                                                 unsigned count, unsigned a, unsigned b,
                                                                 KDcProbability probability);
