#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariant>

#include <memory>

class NuvoShadowBorder;
class QRect;
class QWidget;

// The windows whose background is drawn in the suite's styled look, and the type of that look. A standalone
// window has its own styled background. A subordinate one, such as a menu, belongs to a standalone window and
// continues its background. This class also decides on windows' round corners and shadows. The host derives
// from it, stores the settings, and creates one object before its first window. Without one, no styled look
// is used. GUI thread only.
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
        StaticBackground,      // shows a little of the window's background through widgets
        AcrylicBackground,     // shows more of it
        GaussianBlurBackground // the blurred wallpaper, never stored in the settings
    };

    explicit NuvoAero(QObject* parent = nullptr);
    ~NuvoAero() override;

    // Returns the host's object, or null.
    static NuvoAero* appAero();

    // Reads one of the host's settings.
    virtual QVariant aeroSetting(const QString& key, const QVariant& defaultValue) const = 0;
    // Stores one of the host's settings. Return false to reject the change.
    virtual bool setAeroSetting(const QString& key, const QVariant& value) = 0;

    // Adds a window that already has a native handle. It is removed automatically when deleted.
    bool addStandaloneWindow(QWidget* window);
    // Removes the window and its subordinate ones.
    bool removeStandaloneWindow(QWidget* window);
    bool addSubordinateWindow(QWidget* window, QWidget* standalone, StyledBackgroundType type);
    bool removeSubordinateWindow(QWidget* window);
    bool hasStandaloneWindow(const QWidget* window) const;
    bool hasWindow(const QWidget* window) const;
    QWidget* standaloneForSubordinateWindow(const QWidget* window) const;
    QList<QWidget*> standaloneWindows() const;

    StyledBackgroundType styledBackgroundType() const;
    // Returns the type of one window, or NoStyledBackground if it isn't registered.
    StyledBackgroundType styledBackgroundType(const QWidget* window) const;
    void setStyledBackgroundType(StyledBackgroundType type);
    bool isSupportStyledBackground() const;

    // Returns the opacity of a widget's background, through which the window's background is visible.
    double styledLayerOpacity(const QWidget* widget, bool zeroLayer) const;
    // Returns whether the widget is in a visible standalone window.
    bool isStyledLayerWidget(const QWidget* widget) const;
    bool isStyledBackgroundLayerWidget(const QWidget* widget) const;
    // Returns the name of the theme hint that defines whether widgets of a class are painted translucent.
    static QString propLayerHints();
    // Returns the name of the theme hint for the opacity of a class's widgets in percent.
    static QString propLayerThickPercentage();

    bool isEnableContentTransition() const;
    void setEnableContentTransition(bool enable);
    bool isSupportContentTransition() const;

public: // Blurring by the window system, which isn't supported
    bool isEnableTranslucentBlur() const;
    void setEnableTranslucentBlur(bool enable);
    bool isSupportTranslucentBlur() const;

public: // Windows in general
    bool hasEnabledFeatures() const;

    bool isCompositionEnabled() const;
    // Returns whether the system shows a menu of window layouts at the maximise button. This isn't supported.
    bool isDetectingSnapLayoutEntranceNeeded() const;
    bool isEnableSystemSnapLayoutEntrance() const;

    // Returns whether the host allows round corners with a shadow window around them.
    bool isSupportRoundShadowBorder() const;
    // Returns whether windows have round corners. Set nonSystem if the window system doesn't draw them
    // itself.
    bool isEnableShadowBorderRadius(bool nonSystem) const;
    // Returns whether the host lets the window system draw round corners.
    bool isEnableSystemShadowBorder(const QWidget* window) const;
    // Has the window system draw round corners. Returns false if it can't.
    bool tryAttachSystemShadowBorder(QWidget* window, bool noBorder) const;
    // Returns whether the window owns its shadow window.
    bool isShadowBorderOwnerMode(const QWidget* window) const;
    // Applies the look of themeClass to `border`, a window's shadow. If themeClass is empty, uses the theme
    // class of `border`. If visualBorder is set, it shows the shadow, and `border` only handles the mouse at
    // the window's edges. If marginOnly is set, the shadow has only the width of the edge for resizing.
    bool attachShadowBorderProperties(NuvoShadowBorder* border, NuvoShadowBorder* visualBorder,
                                      const QString& themeClass, bool marginOnly) const;

    bool eventFilter(QObject* watched, QEvent* event) override;

Q_SIGNALS:
    void standaloneWindowAdded(const QWidget* window);
    void subordinateWindowAdded(const QWidget* window, const QWidget* standalone);
    // Emitted when the background type or the content transition has changed.
    void aeroChanged();
    void themeCompositionEnableChanged();

protected:
    // Called before a feature is used. Return false to forbid it.
    virtual bool allowFeature(Feature feature) const;
    // Called after a feature has been turned on or off for a window.
    virtual void windowFeatureEnabled(QWidget* window, Feature feature, bool enabled) const;

    bool _setContentTransitionFeature(QWidget* window, bool enable);
    bool _setStyledBackgroundFeature(QWidget* window, StyledBackgroundType type);
    bool _setTranslucentBlurFeature(QWidget* window, bool enable);

    // Stores how a standalone window was last painted, because its subordinate windows continue it.
    void assignStandaloneThemeProperties(const QWidget* window, const QString& themeClass, const QRect& rect);
    QString standaloneWindowThemeClass(const QWidget* window) const;
    QRect standaloneWindowDrawingRect(const QWidget* window) const;

private Q_SLOTS:
    void forgetWindow(QObject* window);

private:
    friend class NuvoAeroLayerPainter;
    struct Private;

    // Returns a setting that is read only once. Later changes apply after a restart.
    QVariant settledSetting(const QString& key, const QVariant& defaultValue) const;
    void notifyStyledBackground(QWidget* window, StyledBackgroundType type) const;

    const std::unique_ptr<Private> d;
};
