#pragma once

#include "platform/Export.h"

class QWidget;

namespace corvane {

// What the library asks the platform that hosts it: its appearance, and to adapt new dialogs to its own
// windows.
class CORVANE_EXPORT IKPlatformAPIProxy
{
public:
    virtual ~IKPlatformAPIProxy() = default;

    virtual bool isDarkAppearance() const = 0;
    virtual bool isLightAppearance() const = 0;

    virtual void adaptFramelessDialog(QWidget* dialog) = 0;
    virtual void adaptCaptionedDialog(QWidget* dialog) = 0;

    // Two switches that the host and its window code share; the library only keeps them.
    virtual void setFlagA(bool value) = 0;
    virtual bool flagA() const = 0;
    virtual void setFlagB(bool value) = 0;
    virtual bool flagB() const = 0;
};

} // namespace corvane

// The process's one proxy, created by the first call and kept until the process ends.
extern "C" CORVANE_EXPORT corvane::IKPlatformAPIProxy* getPlatformAPIProxy();
