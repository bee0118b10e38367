#pragma once

#include "platform/Export.h"
#include "ui/draw/morph/KMorphSupport.h"

#include <QObject>

#include <memory>

class KSkinUIFocusFrameObject;
class KSkinUIStateFrameObject;
class NuvoThemeSupports;
class QWidget;

// Connects the skin with the themed widgets: notifies them of changes, runs their morphs and manages the
// focus and hover rings of each window. Owned by the skin manager.
class CORVANE_EXPORT KSkinUIControlMgr : public QObject, public KMorphSupport
{
    Q_OBJECT

public:
    explicit KSkinUIControlMgr(QObject* skin);
    ~KSkinUIControlMgr() override;

    // Returns a unique name for a morph of `owner`, which is notified of the morph's progress. Returns an
    // empty string if `owner` is null or `morph` is empty.
    QString relatedMorphName(NuvoThemeSupports* owner, const QString& morph);

    // Returns the focus ring of the widget's window, or null if there is no window. `created` is set if this
    // call has created it.
    KSkinUIFocusFrameObject* requestFocusFrameObject(NuvoThemeSupports* support, bool* created = nullptr);
    // Returns the hover ring of the widget's window, like requestFocusFrameObject().
    KSkinUIStateFrameObject* requestStateFrameObject(NuvoThemeSupports* support, bool* created = nullptr);

    // Returns whether the user's last input was on the keyboard.
    bool isKeyboardInUse() const;

    bool eventFilter(QObject* watched, QEvent* event) override;

    // Returns whether the settings turn on statistics: how many controls each part of the user interface has,
    // and how many of them are themed.
    bool isStatisticsEnabled() const;
    // Counts the controls that are added to the widget from now on. If `service` is empty, uses the
    // program's. If the widget has no name yet, returns false. In this case, it is counted when it gets a
    // name, if pendWithoutSurface is set.
    bool registerSurface(QWidget* widget, const QString& service, bool pendWithoutSurface);
    bool registerPendingSurface(QWidget* widget, const QString& service);
    // Counts a control of `surface`, a part of the user interface. Returns false if `surface` isn't
    // registered for the service.
    bool collectControl(const QString& service, QWidget* surface, QWidget* control, bool isTarget);
    bool collectThemeSupports(const NuvoThemeSupports* support);
    // Returns the widget's name in the statistics: the first of its names and texts that isn't empty.
    QString surfaceIdentifier(const QWidget* widget) const;
    void assignSpyName(QWidget* widget);
    void assignInstanceId(QWidget* widget);
    // Returns the program or library that the object's class belongs to.
    static QString moduleServiceName(const QObject* object);

public Q_SLOTS:
    // Saves and sends the statistics if the settings say so.
    void onRelatedAppAboutToQuit();

Q_SIGNALS:
    // Emitted when the skin has changed. When the function that changes the skin returns, all widgets have
    // been updated.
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

// Returns the current skin's control manager, or null if it has none.
CORVANE_EXPORT KSkinUIControlMgr* currentSkinUIControlMgr();

// Called for every new theme support. Counts it if statistics are on.
bool collectThemeSupportsTarget(const NuvoThemeSupports* support);

// Returns whether a control shows the focus that it gets for the given reason. The focus is visible for users
// of the keyboard, but not for users of the mouse.
CORVANE_PART_EXPORT bool isFocusShownAfter(Qt::FocusReason reason);
