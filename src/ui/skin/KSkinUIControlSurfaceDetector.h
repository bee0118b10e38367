#pragma once

#include <QHash>
#include <QObject>

class KSkinUIControlMgr;
class QWidget;

// Watches the parts of the user interface whose controls are counted, and everything that is added to them
// later. Each control is counted once, when it is first polished. A child of the control manager.
class KSkinUIControlSurfaceDetector : public QObject
{
public:
    explicit KSkinUIControlSurfaceDetector(KSkinUIControlMgr* controls);

    void watch(QWidget* surface, const QString& service);
    // Watches a part of the user interface that has no name yet. Tries to register it again when it gets a
    // child or is polished.
    void watchPending(QWidget* surface, const QString& service);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    using Services = QHash<const QObject*, QString>;

    void remember(Services& services, QWidget* surface, const QString& service);
    void retryPendingSurface(QWidget* surface);
    void mark(QObject* child);
    void collectWidget(QWidget* widget);
    QString surfaceServiceOf(const QWidget* widget) const;

    KSkinUIControlMgr* const m_controls;
    Services m_pending;
    Services m_registered;
};
