#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"

// What check boxes and radio buttons have in common.
class CORVANE_EXPORT KStyleOptionLiteBaseRadioCheckBox : public KStyleOptionLiteButton
{
public:
    explicit KStyleOptionLiteBaseRadioCheckBox(int version = Version)
        : KStyleOptionLiteButton(version)
    {}

    double checkMorphValue = 1.0; // how far the check mark has appeared
    bool highlightCheck = false;
    Qt::TextElideMode elideMode = Qt::ElideNone;
};

class CORVANE_EXPORT KStyleOptionLiteCheckBox : public KStyleOptionLiteBaseRadioCheckBox
{
public:
    using KStyleOptionLiteBaseRadioCheckBox::KStyleOptionLiteBaseRadioCheckBox;
};
