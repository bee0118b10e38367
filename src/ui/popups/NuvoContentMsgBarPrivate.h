#pragma once

#include "ui/controls/NuvoContentLabel.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/popups/KContentMsgButton.h"
#include "ui/popups/Motion.h"
#include "ui/popups/NuvoContentMsgBar.h"

#include <QBoxLayout>
#include <QPointer>

// Private members of NuvoContentMsgBar, shared by its source files.
class NuvoContentMsgBar::Private
{
public:
    QPointer<KContentMsgButton> button;
    QList<QPointer<QWidget>> customWidgets;
    QPropertyAnimation moveAnimation;
    QString buttonText;
    ButtonType buttonType = T_FilledButton;
    AlignType alignType = T_AlignDefault;
    IconType iconType = T_Null;
    int showUpDuration = -1;
    int showOffDuration = -1;
    bool isAnchorPreset = false;
    bool isClosing = false;
};
