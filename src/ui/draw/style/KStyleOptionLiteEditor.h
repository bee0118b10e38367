#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"

// The values with which the style draws the frame of a themed editor.
class CORVANE_EXPORT KStyleOptionLiteEditor : public KStyleOptionBase<KStyleOptionLiteWidget, 0xF06>
{
public:
    explicit KStyleOptionLiteEditor(int version = Version)
        : KStyleOptionBase(version)
    {
        alignment = Qt::AlignLeft | Qt::AlignVCenter;
    }

    bool paintBackground = false;
    bool capsuleModeEnabled = false;
    bool warning = false;
    bool frame = false;
    QString stateName; // "warning", the prefix of the properties of an editor with a warning
    QRect innerRect;   // the text widget's rectangle
};
