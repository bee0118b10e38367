#pragma once

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QDialog>
#include <QTimer>

#include <functional>

// With the look of the light skin. Tests of dialogs derive from it, after the display that they need.
class DialogTest : public support::GuiTest
{
protected:
    DialogTest() { QApplication::setStyle(new NuvoStyle); }

    // Runs the dialog until the action ends it.
    static int run(QDialog& dialog, const std::function<void()>& action)
    {
        QTimer::singleShot(0, &dialog, action);
        return dialog.exec();
    }

    support::ShippedSkin skin;
};
