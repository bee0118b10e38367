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

Q_SIGNALS:
    // All listeners have refreshed when the skin's switch returns.
    void relatedThemeChanged();
    void relatedFontScalingChanged();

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

    struct Private;
    const std::unique_ptr<Private> d;
};

// Null while the current skin has no skin manager.
CORVANE_EXPORT KSkinUIControlMgr* currentSkinUIControlMgr();

// Whether a control that got the focus for this reason shows it: whoever uses the keyboard has to see the
// focus wherever it goes; whoever uses the mouse doesn't want to.
CORVANE_EXPORT bool isFocusShownAfter(Qt::FocusReason reason);
