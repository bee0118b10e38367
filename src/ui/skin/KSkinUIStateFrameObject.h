#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>

class NuvoFocusFrame;
class QWidget;

// The ring that the controls of one window share, for one kind of state. The window owns it.
class CORVANE_EXPORT KSkinUIStateFrameObject : public QObject
{
    Q_OBJECT

public:
    explicit KSkinUIStateFrameObject(QWidget* window);
    ~KSkinUIStateFrameObject() override;

    // Created by the first call; null once the window goes.
    NuvoFocusFrame* ensureFrame();
    NuvoFocusFrame* frame() const;
    // Whether the window can show a ring now.
    bool isAvailable() const;

Q_SIGNALS:
    // The widget is to place the ring again.
    void reLocateRequested(const QWidget* widget);

private:
    QPointer<QWidget> m_window;
    QPointer<NuvoFocusFrame> m_frame;
};
