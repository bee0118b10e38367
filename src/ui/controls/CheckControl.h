#pragma once

#include "ui/draw/MeasuredText.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QIcon>
#include <QPainterPath>

class INuvoStyleOptionDrawer;
class KStyleOptionLiteBaseRadioCheckBox;
class QAbstractButton;

// What a check box and a radio button have in common: their settings, their layout and the text.
class CheckControl
{
public:
    static constexpr char MorphProperty[] = "propCheckingMorphValue";

    struct Parts
    {
        QRect indicator;
        QRect text;
    };

    CheckControl(QAbstractButton* button, NuvoThemeSupports& supports, NuvoStyle::KMargnsMetric margins);

    void setSpacing(int value);
    void setAlignment(Qt::Alignment alignment);
    Qt::TextElideMode elideMode() const;
    void setElideMode(Qt::TextElideMode mode);
    void setToggleAnimationDuration(int duration);
    void setFocusBorderVisible(bool visible);

    void updateFont();
    void updateContentsMargins();

    // After Qt's own members of the option.
    void initStyleOption(KStyleOptionLiteBaseRadioCheckBox& option, const QString& themeClass) const;
    QMargins focusBorderMargins(const QStyleOption* option) const;
    Parts parts(const KStyleOptionLiteBaseRadioCheckBox& option) const;
    QSize sizeHint(QStyle::ContentsType type, const KStyleOptionLiteBaseRadioCheckBox& option,
                   int extraWidth) const;
    // Where clicks count; invalid where Qt decides.
    QRect hitRect(const KStyleOptionLiteBaseRadioCheckBox& option) const;
    // Around the indicator when there is no text.
    QRect focusRect(const QRect& rect, int distance) const;

    static QIcon::Mode iconMode(const QStyleOption& option);
    // False when the option has no icon to stand in for the indicator.
    static bool drawOwnIcon(QPainter* painter, const KStyleOptionLiteBaseRadioCheckBox& option,
                            const QRect& rect);
    // The part of the indicator that shows while the mark appears from its middle; empty once it has.
    using AddShape = void (QPainterPath::*)(const QRectF&);
    static QPainterPath revealedPart(const KStyleOptionLiteBaseRadioCheckBox& option, const QRectF& rect,
                                     AddShape addMiddle, double middleShare);
    void drawText(QPainter* painter, const KStyleOptionLiteBaseRadioCheckBox& option, const QRect& rect,
                  const QFont& font) const;
    void drawFocusBorder(QPainter* painter, const KStyleOptionLiteBaseRadioCheckBox& option,
                         const INuvoStyleOptionDrawer& drawer) const;
    // Runs the property from the start value to 1 while the mark appears.
    void reveal(bool checked, double start);

    QAbstractButton* const button;
    NuvoThemeSupports& supports;
    const NuvoStyle::KMargnsMetric marginsMetric;
    bool mnemonicMode = true;
    bool highlightCheck = true;
    bool focusBorderEnabled = true;
    bool focusBorderVisible = false;
    bool groupFocusExclusive = true;
    int toggleAnimationDuration = 300;

private:
    const NuvoStyle* toolkitStyle() const;
    QSize indicatorSize() const;
    QSize textSize(const KStyleOptionLiteBaseRadioCheckBox& option) const;
    int qtWidthHint(QStyle::ContentsType type, const KStyleOptionLiteBaseRadioCheckBox& option) const;

    mutable MeasuredText m_measuredText;
    bool m_elideModeSet = false;
    Qt::TextElideMode m_elideMode = Qt::ElideNone;
};
