#pragma once

#include "ui/draw/MeasuredText.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QIcon>
#include <QPainterPath>

class INuvoStyleOptionDrawer;
class KStyleOptionLiteBaseRadioCheckBox;
class QAbstractButton;

// The common part of check boxes and radio buttons: settings, layout and text. Owned by the button.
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

    // Sets the toolkit's members of the option. Call after Qt has set its own.
    void initStyleOption(KStyleOptionLiteBaseRadioCheckBox& option, const QString& themeClass) const;
    QMargins focusBorderMargins(const QStyleOption* option) const;
    Parts parts(const KStyleOptionLiteBaseRadioCheckBox& option) const;
    QSize sizeHint(QStyle::ContentsType type, const KStyleOptionLiteBaseRadioCheckBox& option,
                   int extraWidth) const;
    // Returns the rectangle in which clicks press the button, or an invalid one if Qt decides that.
    QRect hitRect(const KStyleOptionLiteBaseRadioCheckBox& option) const;
    // Returns the rectangle of the focus ring, which is around the indicator if there is no text.
    QRect focusRect(const QRect& rect, int distance) const;

    static QIcon::Mode iconMode(const QStyleOption& option);
    // Draws the option's icon in place of the indicator. Returns false if the option has no icon.
    static bool drawOwnIcon(QPainter* painter, const KStyleOptionLiteBaseRadioCheckBox& option,
                            const QRect& rect);
    // A function that adds a shape to the path, such as QPainterPath::addEllipse.
    using AddShape = void (QPainterPath::*)(const QRectF&);
    // Returns the part of the indicator that is visible while the mark grows from its middle, or an empty
    // path when the mark is complete.
    static QPainterPath revealedPart(const KStyleOptionLiteBaseRadioCheckBox& option, const QRectF& rect,
                                     AddShape addMiddle, double middleShare);
    void drawText(QPainter* painter, const KStyleOptionLiteBaseRadioCheckBox& option, const QRect& rect,
                  const QFont& font) const;
    void drawFocusBorder(QPainter* painter, const KStyleOptionLiteBaseRadioCheckBox& option,
                         const INuvoStyleOptionDrawer& drawer) const;
    // Animates the mark if `checked` is set. The animation begins at the progress `start`, from 0 to 1.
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
