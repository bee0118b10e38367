#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariant>

#include <memory>

class NuvoShadowBorder;
class QRect;
class QWidget;

// Knows the windows whose background is drawn in the suite's styled look, and which look that is. A
// standalone window has a styled background of its own; a subordinate one, such as a menu, belongs to a
// standalone window and continues its background. The same object decides on round corners and shadows of
// windows.
//
// The host derives from it, keeps the settings, and makes one object before its first window. Without one no
// styled look is on. For the GUI thread only.
class CORVANE_EXPORT NuvoAero : public QObject
{
    Q_OBJECT

public:
    enum Feature {
        TranslucentBlurFeature,
        ContentTransitionFeature,
        StyledBackgroundFeature,
        RoundShadowBorderFeature
    };
    enum StyledBackgroundType {
        NoStyledBackground,
        StaticBackground,      // lets a little of the window's background through what lies on it
        AcrylicBackground,     // lets more of it through
        GaussianBlurBackground // the blurred wallpaper; never kept in the settings
    };

    explicit NuvoAero(QObject* parent = nullptr);
    ~NuvoAero() override;

    // The host's object, or null.
    static NuvoAero* appAero();

    // The host's settings. A change that it refuses, by answering false, isn't made.
    virtual QVariant aeroSetting(const QString& key, const QVariant& defaultValue) const = 0;
    virtual bool setAeroSetting(const QString& key, const QVariant& value) = 0;

    // A window is added once it is native, and leaves by itself when it dies. Removing a standalone window
    // takes its subordinate ones along.
    bool addStandaloneWindow(QWidget* window);
    bool removeStandaloneWindow(QWidget* window);
    bool addSubordinateWindow(QWidget* window, QWidget* standalone, StyledBackgroundType type);
    bool removeSubordinateWindow(QWidget* window);
    bool hasStandaloneWindow(const QWidget* window) const;
    bool hasWindow(const QWidget* window) const;
    QWidget* standaloneForSubordinateWindow(const QWidget* window) const;
    QList<QWidget*> standaloneWindows() const;

    StyledBackgroundType styledBackgroundType() const;
    // That of one window: none for a window that isn't registered.
    StyledBackgroundType styledBackgroundType(const QWidget* window) const;
    void setStyledBackgroundType(StyledBackgroundType type);
    bool isSupportStyledBackground() const;

    // How opaque a widget paints its own background, so that the window's shows through.
    double styledLayerOpacity(const QWidget* widget, bool zeroLayer) const;
    // Whether the widget lies in a standalone window that shows.
    bool isStyledLayerWidget(const QWidget* widget) const;
    bool isStyledBackgroundLayerWidget(const QWidget* widget) const;
    // The theme's hints about a class's layer: whether it has one, and how thick it is.
    static QString propLayerHints();
    static QString propLayerThickPercentage();

    bool isEnableContentTransition() const;
    void setEnableContentTransition(bool enable);
    bool isSupportContentTransition() const;
    // Blurring by the window system. None offers it.
    bool isEnableTranslucentBlur() const;
    void setEnableTranslucentBlur(bool enable);
    bool isSupportTranslucentBlur() const;
    bool hasEnabledFeatures() const;

    bool isCompositionEnabled() const;
    // The system's menu of window layouts behind the maximise button. None offers it.
    bool isDetectingSnapLayoutEntranceNeeded() const;
    bool isEnableSystemSnapLayoutEntrance() const;

    // Round corners with a shadow window around them, which the host has to ask for. nonSystem leaves out
    // whether they may be used at all where the window system could draw them.
    bool isSupportRoundShadowBorder() const;
    bool isEnableShadowBorderRadius(bool nonSystem) const;
    // Round corners by the window system: whether the host wants them, and an attempt to get them.
    bool isEnableSystemShadowBorder(const QWidget* window) const;
    bool tryAttachSystemShadowBorder(QWidget* window, bool noBorder) const;
    // Whether the window owns its shadow window.
    bool isShadowBorderOwnerMode(const QWidget* window) const;
    // Gives a shadow window the theme's look, by the class given or its own. With a visualBorder that one
    // shows the shadow, and border only takes the mouse at the window's edges. marginOnly makes the shadow as
    // narrow as the edge by which the window is resized.
    bool attachShadowBorderProperties(NuvoShadowBorder* border, NuvoShadowBorder* visualBorder,
                                      const QString& themeClass, bool marginOnly) const;

    bool eventFilter(QObject* watched, QEvent* event) override;

Q_SIGNALS:
    void standaloneWindowAdded(const QWidget* window);
    void subordinateWindowAdded(const QWidget* window, const QWidget* standalone);
    // The background type or the content transition is another one.
    void aeroChanged();
    void themeCompositionEnableChanged();

protected:
    // Whether the host permits a feature at all.
    virtual bool allowFeature(Feature feature) const;
    // A feature was switched on or off for one window.
    virtual void windowFeatureEnabled(QWidget* window, Feature feature, bool enabled) const;

    bool _setContentTransitionFeature(QWidget* window, bool enable);
    bool _setStyledBackgroundFeature(QWidget* window, StyledBackgroundType type);
    bool _setTranslucentBlurFeature(QWidget* window, bool enable);

    // What a standalone window was painted with last, which its subordinate windows continue.
    void assignStandaloneThemeProperties(const QWidget* window, const QString& themeClass, const QRect& rect);
    QString standaloneWindowThemeClass(const QWidget* window) const;
    QRect standaloneWindowDrawingRect(const QWidget* window) const;

private Q_SLOTS:
    void forgetWindow(QObject* window);

private:
    friend class NuvoAeroLayerPainter;
    struct Private;

    // Read once; a host that changes it later starts anew.
    QVariant settledSetting(const QString& key, const QVariant& defaultValue) const;
    void notifyStyledBackground(QWidget* window, StyledBackgroundType type) const;

    const std::unique_ptr<Private> d;
};
