#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"

// The common options of check boxes and radio buttons.
class CORVANE_EXPORT KStyleOptionLiteBaseRadioCheckBox : public KStyleOptionLiteButton
{
public:
    explicit KStyleOptionLiteBaseRadioCheckBox(int version = Version)
        : KStyleOptionLiteButton(version)
    {}

    double checkMorphValue = 1.0; // part of the check mark that is visible, from 0 to 1
    bool highlightCheck = false;
    Qt::TextElideMode elideMode = Qt::ElideNone;
};

// The values with which the style draws a themed check box.
class CORVANE_EXPORT KStyleOptionLiteCheckBox : public KStyleOptionLiteBaseRadioCheckBox
{
public:
    using KStyleOptionLiteBaseRadioCheckBox::KStyleOptionLiteBaseRadioCheckBox;
};
