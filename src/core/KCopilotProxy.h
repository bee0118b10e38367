#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

class KCopilotEntryManager;
class KCopilotManager;

// Finds the add-ons of the AI assistant on first request and keeps what they create. The application object
// owns it.
class CORVANE_EXPORT KCopilotProxy : public QObject
{
    Q_OBJECT

public:
    explicit KCopilotProxy(QObject* parent = nullptr);
    ~KCopilotProxy() override;

    // Null while the add-on is missing; the next call looks again.
    KCopilotManager* loadCopilotManager();
    KCopilotEntryManager* loadCopilotEntryManager();

private:
    struct Private;
    std::unique_ptr<Private> d;
};
