#pragma once

#include "platform/Export.h"

#include <QObject>

// Reports the state of windows. See windowsStateProxyInstance().
class CORVANE_EXPORT IKWindowsState
{
public:
    virtual ~IKWindowsState() = default;
    // Starts to watch a window. Does nothing if `kind` isn't 1.
    virtual void watchWindow(int kind, QObject* window) = 0;
};

// Notifies the cloud service when watched windows are shown or closed. Owned by the application object.
class KWindowsStateProxy : public QObject, public IKWindowsState
{
    Q_OBJECT

public:
    using QObject::QObject;

    void watchWindow(int kind, QObject* window) override;

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
};
