#pragma once

#include "ui/controls/NuvoButton.h"
#include "ui/draw/MeasuredText.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/StyleMetric.h"

#include <QMenu>
#include <QPointer>

// Private members of NuvoButton, shared by its source files.
class NuvoButton::Private
{
public:
    enum AutoDefault { Off, On, InDialogs };

    explicit Private(NuvoButton* button)
        : button(button)
        , supports(*button->getThemeSupports())
    {}

    // Stores a setting. Returns whether it has changed.
    template<typename Value>
    static bool change(Value& setting, const Value& value)
    {
        if (setting == value)
            return false;
        setting = value;
        return true;
    }
    template<typename Value>
    void changeAndUpdate(Value& setting, const Value& value)
    {
        if (change(setting, value) && button->isVisible())
            button->update();
    }

    const NuvoStyle* toolkitStyle() const { return sizingStyle(button->style()); }
    // Returns a style option for calculating sizes. It is reused, because creating one takes longer than most
    // of the calculations.
    const KStyleOptionLiteButton& metricOption() const;
    int metric(QStyle::PixelMetric metric) const;
    int lineSpacingIn(const QString& themeClass) const;
    // Makes buttons known to screen readers. Only the first call does anything.
    static void tellScreenReaders();

    NuvoButton* const button;
    NuvoThemeSupports& supports;
    IconPosition iconPosition = OnTextLeft;
    ArrowPosition arrowPosition = ArrowOnRight;
    QSize arrowSize;
    QIcon arrowIcon;
    MeasuredText measuredText;
    QPointer<QMenu> menu;
    double iconRotation = 0;
    double painterOpacity = 1;
    Qt::ArrowType arrowType = Qt::NoArrow;
    int autoDefault = InDialogs;
    bool isDefault = false;
    bool isFlat = false;
    bool mnemonicMode = true;
    bool capsuleMode = false;
    bool clickingStyle = false;
    bool waitingStyle = false;
    bool enforcedGeneralStyle = false;
    bool textAutoElide = false;
    bool wordWrap = false;
    bool arrowSizeGiven = false;
    bool sizePolicyGiven = false;
    bool borderVisible = true;
    bool groupFocusExclusive = true;
    bool shrinkable = false;
    bool iconAutoRotatable = false;
    bool autoRotateArrow = true;
    int flip = 0;
    int lineSpacing = -1;
    int arrowSpacing = -1;
    QFont customFont = KDrawHelper::invalidFont();
    bool focusBorderVisible = false;
    bool menuOpen = false;
    TextAlignmentPolicy textAlignmentPolicy = None;

private:
    mutable KStyleOptionLiteButton m_metricOption;
};
