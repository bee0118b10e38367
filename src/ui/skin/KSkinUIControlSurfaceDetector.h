#pragma once

#include <QHash>
#include <QObject>

class KSkinUIControlMgr;
class QWidget;

// Watches the surfaces that are registered with the control manager, and everything that is added below them
// later: each control is counted once, when it is first polished. A child of the manager.
class KSkinUIControlSurfaceDetector : public QObject
{
public:
    explicit KSkinUIControlSurfaceDetector(KSkinUIControlMgr* controls);

    void watch(QWidget* surface, const QString& service);
    // A surface that has no name yet: it is tried once more when it has got a child or is polished.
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
