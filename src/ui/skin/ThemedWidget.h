#pragma once

#include "ui/skin/NuvoThemeSupports.h"

// A base class for widgets that follow the theme. Derive from ThemedWidget<Base> instead of Base. Override
// the functions that are called after changes. If the constructor of the derived class changes the theme
// support, they are already called then.
template<typename Base>
class ThemedWidget : public Base
{
public:
    explicit ThemedWidget(QWidget* parent)
        : Base(parent)
        , m_themeSupports(this)
    {
        followTheme();
    }
    ThemedWidget(QWidget* parent, Qt::WindowFlags flags)
        : Base(parent, flags)
        , m_themeSupports(this)
    {
        followTheme();
    }
    ThemedWidget(QWidget* parent, const QString& widgetClassName, NuvoThemeSupports::SizeType sizeType)
        : Base(parent)
        , m_themeSupports(this, widgetClassName, sizeType)
    {
        followTheme();
    }

    // Owned by the widget.
    NuvoThemeSupports* getThemeSupports() const { return &m_themeSupports; }
    bool applyThemeClass(const QString& themeClass, bool reapply = false)
    {
        return m_themeSupports.applyThemeClass(themeClass, reapply);
    }
    QString getThemeClassName() const { return themeClassName(); }

protected:
    virtual QString themeClassName() const { return m_themeSupports.themeClassName(); }

    virtual void onSizeTypeChanged() {}
    virtual void onThemePropertiesRefresh() {}
    virtual void onFontScalingFactorChanged() {}
    virtual void onThemeContentsMarginsChanged(const QMargins& /*margins*/) {}
    virtual void onStyleDrawingMethodChanged(bool /*useQtStyle*/) {}
    virtual void onFocusBorderStateChanged(bool /*visible*/) {}

private:
    void followTheme()
    {
        using Supports = NuvoThemeSupports;
        const auto follow = [this](auto change, auto handler) {
            QObject::connect(&m_themeSupports, change, this, handler);
        };
        follow(&Supports::sizeTypeChanged, &ThemedWidget::onSizeTypeChanged);
        follow(&Supports::themePropertiesRefresh, &ThemedWidget::onThemePropertiesRefresh);
        follow(&Supports::fontScalingFactorChanged, &ThemedWidget::onFontScalingFactorChanged);
        follow(&Supports::targetThemeMarginsChanged, &ThemedWidget::onThemeContentsMarginsChanged);
        follow(&Supports::styleDrawingMethodChanged, &ThemedWidget::onStyleDrawingMethodChanged);
        follow(&Supports::focusBorderStateChanged, &ThemedWidget::onFocusBorderStateChanged);
    }

    mutable NuvoThemeSupports m_themeSupports;
};
