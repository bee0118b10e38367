/*
 * Declares the tab, which stores whether its bar may appear and replaces the base's style option,
 * background, arrow size and margins.
 */
#pragma once

#include "ui/composite/navigation/NuvoButtonGroupItem.h"

// A tab of NuvoSliderNavigation.
class CORVANE_EXPORT NuvoSliderNavigationItem : public NuvoButtonGroupItem
{
    Q_OBJECT
    Q_PROPERTY(bool bottomSliderVisible READ isBottomSliderVisible WRITE setBottomSliderVisible)

public:
    explicit NuvoSliderNavigationItem(QWidget* parent = nullptr);
    ~NuvoSliderNavigationItem() override;

    bool isBottomSliderVisible() const;
    void setBottomSliderVisible(bool visible);
    // Returns 0 if the bar is switched off. It doesn't consider whether the tab is checked or
    // under the mouse.
    int actualBottomSliderWidth() const;

protected:
    bool isBoldWhenChecked() const override;
    void initStyleOption(KStyleOptionLiteButton& option) const override;
    void drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                        const QRect& rect) const override;
    QSize presetArrowSize() const override;
    void updateContentsMargins() override;

private:
    QColor sliderColor(const KStyleOptionLiteButton& option) const;

    // Permits the bar. It is drawn only while the tab is also checked or hovered.
    bool m_isBottomSliderVisible = true;
};
