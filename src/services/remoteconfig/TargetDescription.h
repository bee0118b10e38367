#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariantMap>

// What modules of the remote configuration can be aimed at, as texts by name: this machine, the product and
// its user. Lives in the GUI thread.
class CORVANE_EXPORT TargetDescription : public QObject
{
    Q_OBJECT

public:
    explicit TargetDescription(QObject* parent = nullptr);

    const QVariantMap& values() const { return m_values; }

Q_SIGNALS:
    // Somebody has signed in or out, or the machine's identifier is known at last. With the values that may
    // be others now.
    void checked(const QVariantMap& values);

private:
    void onAccountChanged();
    void learnMachine();
    void update(const QVariantMap& values);

    QVariantMap m_values;
};
