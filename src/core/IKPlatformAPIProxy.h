#pragma once

#include "platform/Export.h"

class QWidget;

namespace corvane {

// The interface to the platform that hosts the library: its appearance, and the adaptation of new dialogs to
// its windows.
class CORVANE_EXPORT IKPlatformAPIProxy
{
public:
    virtual ~IKPlatformAPIProxy() = default;

    virtual bool isDarkAppearance() const = 0;
    virtual bool isLightAppearance() const = 0;

    virtual void adaptFramelessDialog(QWidget* dialog) = 0;
    virtual void adaptCaptionedDialog(QWidget* dialog) = 0;

    // Stores a switch for the host and its window code. The library doesn't use it.
    virtual void setFlagA(bool value) = 0;
    virtual bool flagA() const = 0;
    // Stores a second switch for the host and its window code. The library doesn't use it.
    virtual void setFlagB(bool value) = 0;
    virtual bool flagB() const = 0;
};

} // namespace corvane

// Returns the only proxy of the process. Created by the first call and never deleted.
extern "C" CORVANE_EXPORT corvane::IKPlatformAPIProxy* getPlatformAPIProxy();
