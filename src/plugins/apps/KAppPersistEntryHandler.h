#pragma once

#include "platform/Export.h"

class QString;
class QWidget;

// Checks the apps that stored entries, such as shortcuts, refer to. See GetAppPersistEntryHandler().
class CORVANE_EXPORT IKAppPersistEntryHandler
{
public:
    virtual ~IKAppPersistEntryHandler() = default;
    // Returns whether the app of a stored entry can be opened now. If it can't, shows the user the reason.
    virtual bool checkAppAvailable(const QString& appId, QWidget* parent) = 0;
};

class KAppPersistEntryHandler : public IKAppPersistEntryHandler
{
public:
    bool checkAppAvailable(const QString& appId, QWidget* parent) override;
};

// Returns null while the program quits.
CORVANE_EXPORT IKAppPersistEntryHandler* GetAppPersistEntryHandler();
