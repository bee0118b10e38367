#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionBase.h"

#include <QString>

// A Qt button with a theme class. The toolkit's own switch uses KStyleOptionLiteButton.
class CORVANE_EXPORT KStyleOptionLiteSwitch
    : public KStyleOptionBase<QStyleOptionButton, QStyleOption::SO_Button>
{
public:
    using KStyleOptionBase::KStyleOptionBase;

    QString themeClass;
};
