#pragma once

#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"

#include <memory>

class CheckControl;
class KStyleOptionLiteCheckBox;
class QFocusEvent;
class QPaintEvent;

// The base of NuvoCheckBox and NuvoRadioButton: adds the theme's look and settings to Qt's button.
template<class QtButton>
class CORVANE_EXPORT CheckControlButton : public ThemedWidget<QtButton>, public INuvoStyleOptionDrawer
{
public:
    ~CheckControlButton() override;

    NuvoThemeSupports::SizeType sizeType() const;
    void setSizeType(NuvoThemeSupports::SizeType sizeType);
    // Sets the font, which then has priority over the theme's.
    void setFont(const QFont& font);
    bool isThemeShapeEnabled() const;
    void setThemeShapeEnabled(bool enabled);

    // Returns where the text is. With Qt::AlignRight, the indicator is right of the text.
    Qt::Alignment alignment() const;
    void setAlignment(Qt::Alignment alignment);
    int spacing() const;
    void setSpacing(int spacing);
    // Returns the mode that was set. If none was set, returns the one that suits the alignment.
    Qt::TextElideMode textElideMode() const;
    void setTextElideMode(Qt::TextElideMode mode);
    bool isMnemonicModeEnabled() const;
    void setMnemonicModeEnabled(bool enabled);
    bool isHighlightCheckEnabled() const;
    void setHighlightCheckEnabled(bool enabled);

    bool isFocusBorderEnabled() const;
    void setFocusBorderEnabled(bool enabled);
    bool isFocusBorderVisible() const;
    void setFocusBorderVisible(bool visible);
    // Returns whether Tab reaches only one button of an exclusive QButtonGroup, as in Qt.
    bool isGroupFocusExclusive() const;
    void setGroupFocusExclusive(bool exclusive);

    // Returns how long the mark takes to appear, in milliseconds. 0 shows it immediately.
    int toggleAnimationDuration() const;
    void seToggleAnimationDuration(int duration);

    void setContentsMargins(const QMargins& margins);
    void setContentsMargins(int left, int top, int right, int bottom);
    // Returns the space that is left free for the focus ring.
    QMargins getFocusBorderMargins() const;

    void styledDraw(const QStyleOption* option, QPainter* painter) const override;

protected:
    CheckControlButton(QWidget* parent, const QString& themeClass, NuvoThemeSupports::SizeType sizeType,
                       int marginsMetric);

    virtual void draw(const KStyleOptionLiteCheckBox* option, QPainter* painter) const;
    virtual void drawText(QPainter* painter, const KStyleOptionLiteCheckBox* option, const QRect& rect) const;
    virtual void drawIcon(QPainter* painter, const KStyleOptionLiteCheckBox* option,
                          const QRect& rect) const = 0;
    virtual void drawFocusBorder(const KStyleOptionLiteCheckBox* option, QPainter* painter) const;
    virtual void initStyleOption(KStyleOptionLiteCheckBox* option) const;

    void focusInEvent(QFocusEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    bool hitButton(const QPoint& position) const override;

    void onSizeTypeChanged() override;
    void onThemePropertiesRefresh() override;
    void onFontScalingFactorChanged() override;
    void onFocusBorderStateChanged(bool visible) override;
    void onThemeContentsMarginsChanged(const QMargins& margins) override;

    const std::unique_ptr<CheckControl> m_control;
};
