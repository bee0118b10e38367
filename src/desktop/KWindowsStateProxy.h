#pragma once

#include "platform/Export.h"

#include <QObject>

class CORVANE_EXPORT IKWindowsState
{
public:
    virtual ~IKWindowsState() = default;
    // Kinds other than 1 aren't watched.
    virtual void watchWindow(int kind, QObject* window) = 0;
};

// Tells the cloud service when windows that are about a feature are shown and closed. The application owns
// it.
class KWindowsStateProxy : public QObject, public IKWindowsState
{
    Q_OBJECT

public:
    using QObject::QObject;

    void watchWindow(int kind, QObject* window) override;

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
};
