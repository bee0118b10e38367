#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariantMap>

// Manages a program's entries to the AI assistant. The entry add-on derives its class from this one.
// KCoreApplication::getCopilotEntryManager() returns the object.
class CORVANE_EXPORT KCopilotEntryManager : public QObject
{
    Q_OBJECT

public:
    explicit KCopilotEntryManager(QObject* parent = nullptr);
    ~KCopilotEntryManager() override;

    virtual bool checkGlobalEntryVisible(const QVariantMap& parameters);
    // Sends an event to the session with that ID. Does nothing if the assistant isn't available.
    virtual void notifyCopilotEvent(const QString& copilotId, const QString& eventName,
                                    const QVariantMap& parameters);
};
