/*
 * Extends Qt's button option with theme, layout and arrow values. Its own type number means that
 * qstyleoption_cast to QStyleOptionButton gives null, so drawing code must cast to this class.
 */
#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionBase.h"

#include <QFont>
#include <QIcon>
#include <QMargins>
#include <QString>

// The values with which the style draws a themed button.
class CORVANE_EXPORT KStyleOptionLiteButton : public KStyleOptionBase<QStyleOptionButton, 0xF05>
{
public:
    // A derived option can pass its own type number here. It must then declare the same number as
    // its Type, which qstyleoption_cast compares; otherwise it keeps 0xF05.
    explicit KStyleOptionLiteButton(int version = Version, int optionType = Type)
        : KStyleOptionBase(version)
    {
        type = optionType;
    }

    QString themeClass;
    QMargins contentsMargins;
    QIcon arrowIcon;
    // Invalid, with a width and height of -1, until it is set.
    QSize arrowSize;
    Qt::ArrowType arrowType = Qt::NoArrow;
    Qt::Alignment alignment = Qt::AlignCenter;
    int roundFlag = 0;
    int spacing = 0; // between icon and text
    int borderRadius = 0;
    bool mnemonicModeEnabled = false;
    bool capsuleModeEnabled = false;
    bool waitingStyle = false;
    int iconPosition = 0;
    int arrowPosition = 0;
    int arrowSpacing = 0;
    int textWidth = 0;
    QFont font;
    double painterOpacity = 0.0;
    double iconRotation = 0.0; // degrees
    double lineSpacing = 0.0;
    bool cleanSurface = false;
    bool wordWrap = false;
    bool textElide = false;
    bool underlineShortcut = false;
    // This flag and the next start as true, unlike the others, so a button without these borders
    // has to clear them.
    bool borderVisible = true;
    bool focusBorder = true;
    bool enforcedGeneralStyle = false;
    bool splitButton = false;
};
