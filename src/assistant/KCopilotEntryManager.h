#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariantMap>

// What a program knows of its entries to the AI assistant. The entry add-on derives from it, and
// KCoreApplication::getCopilotEntryManager answers it.
class CORVANE_EXPORT KCopilotEntryManager : public QObject
{
    Q_OBJECT

public:
    explicit KCopilotEntryManager(QObject* parent = nullptr);
    ~KCopilotEntryManager() override;

    virtual bool checkGlobalEntryVisible(const QVariantMap& parameters);
    // Tells the session of that id, if the assistant is there.
    virtual void notifyCopilotEvent(const QString& copilotId, const QString& eventName,
                                    const QVariantMap& parameters);
};
