#pragma once

#include <memory>

#include <QEasingCurve>
#include <QFont>
#include <QMargins>
#include <QObject>
#include <QStyle>

#include "platform/Export.h"

class KSkinUIFocusFrameObject;
class KSkinUIStateFrameObject;
class QWidget;

// Binds one widget to the current theme: works out its theme class, applies the class's font, margins,
// spacing and corners to it, and does so again when the class or the skin changes. The widget owns it and is
// its parent.
class CORVANE_EXPORT NuvoThemeSupports : public QObject
{
    Q_OBJECT
    Q_PROPERTY(bool cleanSurface READ getCleanSurfaceFlag WRITE forceCleanSurfaceFlag)
    Q_PROPERTY(bool adaptToFontScaling READ needAdaptToFontScaling WRITE setAdaptToFontScaling)
    Q_PROPERTY(bool useQtStyle READ useQtStyle WRITE setUseQtStyle)

public:
    enum SizeType { ST_Large, ST_Small, ST_Custom };
    Q_ENUM(SizeType)

    explicit NuvoThemeSupports(QWidget* target, const QString& widgetClassName = QString(),
                               SizeType sizeType = ST_Custom);
    ~NuvoThemeSupports() override;

    QWidget* target() const;
    // The one that the widget owns; null when it has none.
    static NuvoThemeSupports* of(const QWidget* widget);

    // The class that the theme defines for the widget; empty when it knows none.
    QString themeClassName() const;
    // Makes the class the widget's own and applies its values. With reapply, only the values are read again.
    bool applyThemeClass(const QString& themeClass, bool reapply = false);

    // The class in the form for the surface that the widget lies on: with or without "-Clean" at its end.
    static QString adjustThemeClassForSurface(const QString& themeClass, const QWidget* widget);
    static QString findRelatedSurfaceThemeClass(const QWidget* widget);

    // "Preset_Of_<widget class>_<size>": the values of a widget that has no class of its own.
    QString getPresetThemeClassName() const;
    QString getPresetThemeClassNameOf(SizeType sizeType) const;
    static QString getPresetThemeClassNameOf(const QString& base, SizeType sizeType);
    QMargins presetContentsMargins(const QString& prefix = QString()) const;
    // Returns the given margins with the sides that the theme sets for the widget's size.
    QMargins presetContentsMargins(const QMargins& usual, const QString& prefix = QString()) const;
    QFont presetFont() const;

    QFont textFont() const;
    QFont textFont(const QFont& fallback) const;
    QFont textFontWithTheme(const QString& themeClass) const;
    QFont textFontWithTheme(const QString& themeClass, const QFont& fallback) const;
    int textWidth(const QString& text, int flags = -1) const;

    int borderWidth(const QString& colorProperty = QString()) const;
    bool hasColorProperty(const QString& colorProperty) const;
    QSize adaptedMetric(const QSize& size) const;
    int adaptedMetric(int length) const;
    void assignStyleOptionState(QStyle::State& state) const;

    bool needUsingDefaultBorderRadius() const;
    bool needUsingDefaultSpacing() const;
    bool needUsingDefaultContentsMargins() const;

    // A value that was set explicitly isn't replaced by the theme's.
    Qt::Alignment alignment() const;
    void setAlignment(Qt::Alignment alignment, bool explicitly = true);
    int spacing() const;
    void setSpacing(int spacing, bool explicitly = true);
    int borderRadius() const;
    void setBorderRadius(int radius, bool explicitly = true);
    int roundFlag() const;
    void setRoundFlag(int flag, bool explicitly = true);
    void setUseDefaultSpacing(bool useDefault);
    bool usingExplicitContentsMargins() const;
    void setUseExplicitContentsMargins(bool use);
    void setUsingDefaultContentsMargins(bool useDefault);
    bool usingExplicitTextFont() const;
    void setUseExplicitTextFont(bool use);

    SizeType sizeType() const;
    void setSizeType(SizeType sizeType);
    bool useQtStyle() const;
    void setUseQtStyle(bool use);
    bool needRefreshOnSkinChange() const;
    void setRefreshOnSkinChange(bool refresh);
    bool needAdaptToFontScaling() const;
    void setAdaptToFontScaling(bool adapt);
    bool needRestrictBorderMargins() const;
    void setRestrictBorderMargins(bool restrict);
    int marginMetricType() const;
    void setMarginsMetricType(int type);
    bool isFocusFrameEnabled() const;
    void setFocusFrameEnabled(bool enabled);
    bool needAutoTabFocusFrame() const;
    void setAutoTabFocusFrame(bool automatic);
    bool needAutoUpdateFont() const;
    void setAutoUpdateFont(bool automatic);
    bool needAutoUpdateContentsMargins() const;
    void setAutoUpdateContentsMargins(bool automatic);
    QString themePropertyPrefix() const;
    void setThemePropertyPrefix(const QString& prefix);
    QString widgetClassName() const;
    void setWidgetClassName(const QString& name);
    bool getCleanSurfaceFlag() const;
    void forceCleanSurfaceFlag(bool clean);

    // Runs a real property of the widget from the start value to 1. A second run of the same property goes as
    // the first one did; a repeating one runs until it is stopped.
    bool runMorph(const QString& property, int duration, QEasingCurve::Type easing, bool repaint, bool repeat,
                  double startValue);
    bool isMorphRunning(const QString& property) const;
    bool stopMorph(const QString& property, bool toStart);

    bool eventFilter(QObject* watched, QEvent* event) override;

public Q_SLOTS:
    // The window's ring round the widget, or round a part of it. True also for a widget without a ring, which
    // hears focusBorderStateChanged and may show the focus itself.
    bool activateFocusFrame(const QRect& rect = QRect(), bool checkFocus = true, bool animate = false);
    bool deactivateFocusFrame(const QRect& rect = QRect());
    // Only while the mouse is over the widget.
    bool activateHoverFrame(const QRect& rect = QRect());
    bool deactivateHoverFrame(const QRect& rect = QRect());

Q_SIGNALS:
    void themePropertiesRefresh();
    void themeClassChanged(const QString& oldClass, const QString& newClass);
    void targetThemeMarginsChanged(const QMargins& margins);
    void styleDrawingMethodChanged(bool useQtStyle);
    void fontScalingFactorChanged();
    void sizeTypeChanged();
    void focusBorderStateChanged(bool shown);

protected Q_SLOTS:
    void onThemeSkinChanged();
    void onFontScalingChanged();
    void onFocusFrameReLocateRequested(const QWidget* widget);
    void onHoverFrameReLocateRequested(const QWidget* widget);

protected:
    KSkinUIFocusFrameObject* requestFocusFrameObj();
    KSkinUIStateFrameObject* requestHoverFrameObj();
    bool activateStateFrame(KSkinUIStateFrameObject* object, const QRect& rect, bool animate);
    bool deactivateStateFrame(KSkinUIStateFrameObject* object, const QRect& rect);
    bool checkTargetFocusState(const KSkinUIFocusFrameObject* object) const;

    // The control manager tells how a morph runs.
    friend class KSkinUIControlMgr;
    void respondToMorphUpdate(const QString& name) const;
    void respondToMorphEnd(const QString& name) const;
    QString findRelatedMorphProperty(const QString& property) const;

private:
    void onFocusOut();
    void applyFont(const QString& themeClass);
    void applyHints(const QString& themeClass);
    void applyContentsMargins(const QString& themeClass);
    void applyBorderRadius(const QString& themeClass);

    class Private;
    const std::unique_ptr<Private> d;
};

// The class of a part of the object, "<component>_Of_<class>", when the theme defines it; else the object's
// own.
CORVANE_EXPORT QString componentThemeClassOfObject(const QObject* object, const QString& component);
