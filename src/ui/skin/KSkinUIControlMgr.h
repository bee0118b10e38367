#pragma once

#include "ui/draw/morph/KMorphSupport.h"

#include <QObject>

#include <memory>

class KSkinUIFocusFrameObject;
class KSkinUIStateFrameObject;
class NuvoThemeSupports;
class QWidget;

// Stands between the skin and the themed widgets: passes its changes on to them, runs their morphs and keeps
// the rings of each window. The skin manager owns the one there is.
class CORVANE_EXPORT KSkinUIControlMgr : public QObject, public KMorphSupport
{
    Q_OBJECT

public:
    explicit KSkinUIControlMgr(QObject* skin);
    ~KSkinUIControlMgr() override;

    // A name that no other morph has; the owner hears how the morph runs. Empty without an owner or a morph.
    QString relatedMorphName(NuvoThemeSupports* owner, const QString& morph);

    // The rings of the window that the widget lies in; created says whether this call made it. Null without a
    // window.
    KSkinUIFocusFrameObject* requestFocusFrameObject(NuvoThemeSupports* support, bool* created = nullptr);
    KSkinUIStateFrameObject* requestStateFrameObject(NuvoThemeSupports* support, bool* created = nullptr);

    // Whether the person's last input came from the keyboard.
    bool isKeyboardInUse() const;

    bool eventFilter(QObject* watched, QEvent* event) override;

    // Where the settings ask for it, the controls on each part of the user interface are counted, and how
    // many of them are themed ones.
    bool isStatisticsEnabled() const;
    // Counts what is added below the widget from now on, for a service of the suite; without one it is the
    // program's. A widget without any name can wait for it. True when it is counted already.
    bool registerSurface(QWidget* widget, const QString& service, bool pendWithoutSurface);
    bool registerPendingSurface(QWidget* widget, const QString& service);
    // False when the control lies on no surface of the service.
    bool collectControl(const QString& service, QWidget* surface, QWidget* control, bool isTarget);
    bool collectThemeSupports(const NuvoThemeSupports* support);
    // The first text that tells the widget from others.
    QString surfaceIdentifier(const QWidget* widget) const;
    void assignSpyName(QWidget* widget);
    void assignInstanceId(QWidget* widget);
    // The program or library that the object's class belongs to.
    static QString moduleServiceName(const QObject* object);

public Q_SLOTS:
    // Saves and sends the counts, as the settings say.
    void onRelatedAppAboutToQuit();

Q_SIGNALS:
    // All listeners have refreshed when the skin's switch returns.
    void relatedThemeChanged();
    void relatedFontScalingChanged();
    void serviceSurfaceDetected(const QWidget* surface, const QString& service);

protected:
    KMorphManager* relativeMorphManager() const override;
    void updateForMorphing(const QStringList& names) override;
    void morphEndEvent(const QString& name, bool forward) override;

private Q_SLOTS:
    void onRelatedSkinThemeChanged();
    void onRelatedSkinFontScalingChanged();

private:
    struct WindowFrames;
    WindowFrames& framesOf(QWidget* window);
    void startCounting();

    struct Private;
    const std::unique_ptr<Private> d;
};

// Null while the current skin has no skin manager.
CORVANE_EXPORT KSkinUIControlMgr* currentSkinUIControlMgr();

// For every theme support that is made: counts it while controls are counted.
bool collectThemeSupportsTarget(const NuvoThemeSupports* support);

// Whether a control that got the focus for this reason shows it: whoever uses the keyboard has to see the
// focus wherever it goes; whoever uses the mouse doesn't want to.
bool isFocusShownAfter(Qt::FocusReason reason);
