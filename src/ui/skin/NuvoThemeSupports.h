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

// Connects a widget with the current theme. Finds the widget's theme class and applies its font, margins,
// spacing and corners. Does so again whenever the class or the skin changes. Owned by the widget, which is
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
    // Returns the theme support of the widget, or null if it has none.
    static NuvoThemeSupports* of(const QWidget* widget);

    // Returns the widget's theme class, or an empty string if the theme has none.
    QString themeClassName() const;
    // Sets the widget's theme class and applies its values. If `reapply` is set, only reads the values again.
    bool applyThemeClass(const QString& themeClass, bool reapply = false);

    // Returns themeClass with the suffix "-Clean" if the widget is on a clean surface, otherwise without it.
    static QString adjustThemeClassForSurface(const QString& themeClass, const QWidget* widget);
    static QString findRelatedSurfaceThemeClass(const QWidget* widget);

    // Returns "Preset_Of_<widget class>_<size>", the class with the values for widgets without their own.
    QString getPresetThemeClassName() const;
    QString getPresetThemeClassNameOf(SizeType sizeType) const;
    static QString getPresetThemeClassNameOf(const QString& base, SizeType sizeType);
    QMargins presetContentsMargins(const QString& prefix = QString()) const;
    // Returns the margins that the theme defines for the widget's size. Sides that it doesn't define are
    // those of `usual`.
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

public: // Values that the theme doesn't replace if they are set explicitly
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
    // Sets the widget's font, which then has priority over the theme's.
    void setExplicitTextFont(const QFont& font);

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

    // Animates a number property of the widget from startValue to 1. If the property has been animated
    // before, the first run's values are used. If `repeat` is set, the animation runs until stopMorph() is
    // called.
    bool runMorph(const QString& property, int duration, QEasingCurve::Type easing, bool repaint, bool repeat,
                  double startValue);
    bool isMorphRunning(const QString& property) const;
    bool stopMorph(const QString& property, bool toStart);

    bool eventFilter(QObject* watched, QEvent* event) override;

public Q_SLOTS:
    // Shows the window's focus ring around the widget, or around a part of it. A widget without a ring gets
    // focusBorderStateChanged() instead, and can show the focus itself. Returns true in this case, too.
    bool activateFocusFrame(const QRect& rect = QRect(), bool checkFocus = true, bool animate = false);
    bool deactivateFocusFrame(const QRect& rect = QRect());
    // Shows the window's hover ring if the mouse is over the widget.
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

    // The control manager reports the progress of morphs.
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

// Returns the theme class of a part of the object, "<component>_Of_<class>", or the object's own class if the
// theme doesn't have it.
CORVANE_EXPORT QString componentThemeClassOfObject(const QObject* object, const QString& component);
