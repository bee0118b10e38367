#pragma once

#include "platform/Export.h"

class QString;
class QWidget;

class CORVANE_EXPORT IKAppPersistEntryHandler
{
public:
    virtual ~IKAppPersistEntryHandler() = default;
    // Whether the app of an entry that was stored earlier can be opened now; if not, the user reads why.
    virtual bool checkAppAvailable(const QString& appId, QWidget* parent) = 0;
};

class KAppPersistEntryHandler : public IKAppPersistEntryHandler
{
public:
    bool checkAppAvailable(const QString& appId, QWidget* parent) override;
};

// Null once the program quits.
CORVANE_EXPORT IKAppPersistEntryHandler* GetAppPersistEntryHandler();
