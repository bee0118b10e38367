#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPointer>

class NuvoFocusFrame;
class QWidget;

// The ring that all controls of a window share for one state. Owned by the window.
class CORVANE_EXPORT KSkinUIStateFrameObject : public QObject
{
    Q_OBJECT

public:
    explicit KSkinUIStateFrameObject(QWidget* window);
    ~KSkinUIStateFrameObject() override;

    // Returns the ring, which the first call creates. Returns null if the window is being deleted.
    NuvoFocusFrame* ensureFrame();
    NuvoFocusFrame* frame() const;
    // Returns whether the window can show a ring now.
    bool isAvailable() const;

Q_SIGNALS:
    // Emitted when the widget must place the ring again.
    void reLocateRequested(const QWidget* widget);

private:
    QPointer<QWidget> m_window;
    QPointer<NuvoFocusFrame> m_frame;
};
