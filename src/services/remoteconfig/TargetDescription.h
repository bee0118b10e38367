#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariantMap>

// The facts about this machine, the product and the user by which modules of the remote configuration can be
// selected, as strings keyed by name. GUI thread only.
class CORVANE_EXPORT TargetDescription : public QObject
{
    Q_OBJECT

public:
    explicit TargetDescription(QObject* parent = nullptr);

    const QVariantMap& values() const { return m_values; }

Q_SIGNALS:
    // Emitted when a user has signed in or out, or when the machine's ID has become available. `values`
    // contains the facts that may have changed.
    void checked(const QVariantMap& values);

private:
    void onAccountChanged();
    void learnMachine();
    void update(const QVariantMap& values);

    QVariantMap m_values;
};
