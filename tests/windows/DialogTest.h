#pragma once

#include "support/GuiTest.h"
#include "support/ShippedSkin.h"
#include "ui/draw/NuvoStyle.h"

#include <QDialog>
#include <QKeyEvent>
#include <QMouseEvent>
#include <QTimer>

#include <functional>

// With the look of the light skin. Tests of dialogs derive from it, after the display that they need.
class DialogTest : public support::GuiTest
{
protected:
    DialogTest() { QApplication::setStyle(new NuvoStyle); }

    static void press(QWidget* widget, int key, Qt::KeyboardModifiers modifiers = Qt::NoModifier)
    {
        QKeyEvent event(QEvent::KeyPress, key, modifiers);
        QApplication::sendEvent(widget, &event);
    }

    static void sendMouse(QWidget* widget, QEvent::Type type, const QPoint& position)
    {
        QMouseEvent event(type, position, widget->mapToGlobal(position),
                          type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton,
                          type == QEvent::MouseButtonRelease ? Qt::NoButton : Qt::LeftButton, Qt::NoModifier);
        QApplication::sendEvent(widget, &event);
    }

    // Runs the dialog until the action ends it.
    static int run(QDialog& dialog, const std::function<void()>& action)
    {
        QTimer::singleShot(0, &dialog, action);
        return dialog.exec();
    }

    support::ShippedSkin skin;
};
