#pragma once

#include "ui/controls/NuvoWidgetBase.h"
#include "ui/skin/ThemedWidget.h"

#include <memory>

class KStyleOptionLiteWidget;

// A widget that paints the background of its theme class and, in the shadow margin, the class's shadow.
// Derived classes can override single steps of the painting.
class CORVANE_EXPORT NuvoWidget : public ThemedWidget<NuvoWidgetBase>
{
    Q_OBJECT

public:
    explicit NuvoWidget(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::WindowFlags());
    ~NuvoWidget() override;

    int getBorderRadius() const;
    void setBorderRadius(int radius);

    // Returns the margin on every side, in design pixels.
    int getShadowMargin() const;
    void setShadowMargin(int margin);
    double getShadowMutiplier() const;
    void setShadowMutiplier(double multiplier);

    // Returns whether a widget without a theme class has the palette's window colour as its background.
    bool isFallbackBackgroundEnabled() const;
    void setFallbackBackgroundEnabled(bool enabled);
    bool isThemeBorderEnabled() const;
    void setThemeBorderEnabled(bool enabled);

protected:
    virtual void initStyleOption(KStyleOptionLiteWidget& option) const;
    virtual void draw(const KStyleOptionLiteWidget* option, QPainter* painter) const;
    virtual void drawBackground(const KStyleOptionLiteWidget* option, QPainter* painter) const;
    virtual void drawShadow(const KStyleOptionLiteWidget* option, QPainter* painter) const;
    virtual QMargins shadowMargins() const;

    void paintEvent(QPaintEvent* event) override;

    NuvoThemeSupports* themeSupports() const;

private:
    void setAndUpdate(bool& setting, bool value);

    class Private;
    const std::unique_ptr<Private> d;
};
