#pragma once

#include "platform/Export.h"

#include <QObject>

#include <memory>

class KCopilotEntryManager;
class KCopilotManager;

// Loads the AI assistant's add-ons on the first request and stores the objects that they create. Owned by the
// application object.
class CORVANE_EXPORT KCopilotProxy : public QObject
{
    Q_OBJECT

public:
    explicit KCopilotProxy(QObject* parent = nullptr);
    ~KCopilotProxy() override;

    // Returns null if the add-on isn't available. The next call searches for it again.
    KCopilotManager* loadCopilotManager();
    KCopilotEntryManager* loadCopilotEntryManager();

private:
    struct Private;
    std::unique_ptr<Private> d;
};

// The functions of the assistant's add-ons. The program owns the managers.
extern "C" {
Q_DECL_EXPORT KCopilotManager* CreateCopilotManager();
Q_DECL_EXPORT void DestoryCopilotManager(KCopilotManager** manager);
Q_DECL_EXPORT KCopilotEntryManager* CreateCopilotEntryManager();
Q_DECL_EXPORT void DestoryCopilotEntryManager(KCopilotEntryManager** manager);
}
