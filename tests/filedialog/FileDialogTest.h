/*
 * Runs the real dialog window modally and plays a user's input into it. A test passes its steps to
 * open() or save(); a timer runs them inside the modal loop, and the call returns the chosen paths
 * once the dialog has closed. The steps look up widgets in the dialog that is visible at that
 * moment and send keys and clicks as events of the window system. The folder and the parameters
 * are shared by the runs of one test, so what one run changes there stays for the next.
 */
#pragma once

#include "DialogProgram.h"

#include "filedialog/FileDialogWindow.h"
#include "filedialog/KslInputBox.h"
#include "filedialog/NavigationEntry.h"
#include "support/Files.h"
#include "support/HostTest.h"
#include "support/ShippedSkin.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QAbstractItemView>
#include <QMenu>
#include <QTemporaryDir>
#include <QTimer>
#include <QWindow>

#include <qpa/qwindowsysteminterface.h>

#include <functional>

// Runs the dialog in a folder with a few files, and plays the user's input through the events of the window
// system. Counts keys and clicks, but not letters.
class FileDialogTest : public support::ProgramTest<DialogProgram>
{
protected:
    FileDialogTest()
    {
        QApplication::setStyle(new NuvoStyle);
        // Creates Plans and, inside it, Old, so the list also has a folder to enter.
        QDir(folder.path()).mkpath("Plans/Old");
        for (const char* const name : {"Annual report.docx", "Budget.xlsx", "Letter.docx", "Notes.txt"})
            write(name);
        // A test can change or add entries before a run, because run() passes this very map to the
        // box.
        input = {{"Title", "Open"},
                 {"Filter", "Documents|*.docx;*.doc|Texts|*.txt|All files|*.*"},
                 {"allFilter", "Documents|*.docx|Texts|*.txt|All files|*.*"},
                 {"Index", "3"},
                 {"DefaultFilterIndex", "1"},
                 {"DefaultExt", "docx"},
                 {"IsConfirmOverwrite", "1"},
                 {"InitialDir", folder.path()}};
    }

    QString path(const QString& name) const { return folder.filePath(name); }
    void write(const QString& name) const { support::writeFile(path(name), ""); }

    // Returns the chosen paths, relative to the test's folder and separated by "|".
    std::string open(const std::function<void()>& steps) { return run(1, steps); }
    // The number goes on to showModal(), where 1 opens and 0 saves.
    std::string save(const std::function<void()>& steps) { return run(0, steps); }

    FileDialogWindow* dialog() const
    {
        // Searched anew on each call, because the dialog lives only as long as its modal run. A
        // hidden one doesn't count, so null also tells the steps that the dialog has closed.
        for (QWidget* const window : QApplication::topLevelWidgets()) {
            auto* const dialog = qobject_cast<FileDialogWindow*>(window);
            if (dialog && dialog->isVisible())
                return dialog;
        }
        return nullptr;
    }
    template<typename Widget = QWidget>
    Widget* part(int id) const
    {
        // Controls have their id, written in decimal, as object name. The dialog must be open; the
        // result is null if no child of this type has the id.
        return dialog()->findChild<Widget*>(QString::number(id));
    }

    // Returns the dialog or message that gets the input.
    static QWidget* front() { return QApplication::activeModalWidget(); }

    void press(int key, Qt::KeyboardModifiers modifiers = Qt::NoModifier, const QString& text = QString())
    {
        ++efforts;
        // An open popup takes the keys before the modal window does. The window is chosen once, so
        // the release goes where the press went, even if the press opens or closes a popup.
        QWindow* const window = QApplication::activePopupWidget()
                                    ? QApplication::activePopupWidget()->windowHandle()
                                    : front()->windowHandle();
        for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease})
            QWindowSystemInterface::handleKeyEvent(window, type, key, modifiers, text);
        // Delivers the events at once, so that the next step already sees their effect.
        QWindowSystemInterface::sendWindowSystemEvents(QEventLoop::AllEvents);
    }
    void type(const QString& text)
    {
        for (const QChar letter : text) {
            // Qt numbers letter keys by their capitals, so "r" is sent as Key_R, with the small
            // letter as its text.
            press(letter.toUpper().unicode(), Qt::NoModifier, letter);
            // Takes back what press() has counted: typing "Rep" and pressing Enter makes one
            // effort, not four.
            --efforts;
        }
    }

    void click(QWidget* widget, const QPoint& place, bool isDouble = false,
               Qt::KeyboardModifiers modifiers = Qt::NoModifier)
    {
        // Counted once for the call, so a double click is one effort.
        ++efforts;
        QWindow* const window = widget->window()->windowHandle();
        // The events need a position in the window, not in the widget.
        const QPoint there = widget->mapTo(widget->window(), place);
        // Nothing marks the second press as double. Qt recognises it by its time and place, so two
        // quick single clicks on one spot can also count as a double click.
        for (int time = 0; time < (isDouble ? 2 : 1); ++time) {
            for (const QEvent::Type type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
                // The first button argument is the state after the event, so a release reports no
                // button as held; the second is the button that has changed.
                QWindowSystemInterface::handleMouseEvent(window, there, window->mapToGlobal(there),
                                                         type == QEvent::MouseButtonPress ? Qt::LeftButton
                                                                                          : Qt::NoButton,
                                                         Qt::LeftButton, type, modifiers);
                QWindowSystemInterface::sendWindowSystemEvents(QEventLoop::AllEvents);
                // A press that closes a list is sent again to the window.
                QCoreApplication::sendPostedEvents(window);
            }
        }
    }
    void click(QWidget* widget) { click(widget, widget->rect().center()); }

    // Clicks with the right button, which opens a menu.
    void clickRight(QWidget* widget, const QPoint& place)
    {
        ++efforts;
        QWindow* const window = widget->window()->windowHandle();
        const QPoint there = widget->mapTo(widget->window(), place);
        QWindowSystemInterface::handleMouseEvent(window, there, window->mapToGlobal(there), Qt::RightButton,
                                                 Qt::RightButton, QEvent::MouseButtonPress);
        // If the menu runs a loop of its own, this returns only after the menu has closed. Plan
        // the choice with then() before the click.
        QWindowSystemInterface::sendWindowSystemEvents(QEventLoop::AllEvents);
    }

    // Returns the view that shows the files now.
    QAbstractItemView* files() const
    {
        for (auto* const view : dialog()->findChildren<QAbstractItemView*>()) {
            // The file view is the visible one without an object name. Lists that belong to the
            // dialog but open in a popup have another window and are left out.
            if (view->isVisible() && view->objectName().isEmpty() && view->window() == dialog())
                return view;
        }
        return nullptr;
    }
    // Waits until the file is visible, which it may not be before the list is sorted, and returns its
    // position in the view.
    QPoint placeOf(const QString& name)
    {
        QModelIndex index;
        const bool isThere = waitFor(
            [&] {
                const QModelIndex root = files()->rootIndex();
                for (int row = 0; row < files()->model()->rowCount(root); ++row) {
                    index = files()->model()->index(row, 0, root);
                    // The centre of the entry must lie inside the viewport. Nothing scrolls here,
                    // so a file that stays out of sight fails after 20 seconds.
                    if (index.data().toString() == name)
                        return files()->viewport()->rect().contains(files()->visualRect(index).center());
                }
                return false;
            },
            20000);
        EXPECT_TRUE(isThere) << qPrintable(name);
        return files()->visualRect(index).center();
    }
    void clickFile(const QString& name, bool isDouble = false,
                   Qt::KeyboardModifiers modifiers = Qt::NoModifier)
    {
        const QPoint place = placeOf(name);
        click(files()->viewport(), place, isDouble, modifiers);
    }
    // Clicks an entry of the open menu or list.
    void choose(const QString& text)
    {
        QWidget* const popup = QApplication::activePopupWidget();
        ASSERT_TRUE(popup) << qPrintable(text);
        if (auto* const menu = qobject_cast<QMenu*>(popup)) {
            for (QAction* const action : menu->actions()) {
                // The text of an action can mark its shortcut letter: "&Open" must match "Open".
                if (action->text().remove('&') == text)
                    return click(menu, menu->actionGeometry(action).center());
            }
        }
        // For popups that hold a list instead of actions. The entry must be in sight, since the
        // list isn't scrolled to it.
        for (auto* const view : popup->findChildren<QAbstractItemView*>()) {
            for (int row = 0; row < view->model()->rowCount(view->rootIndex()); ++row) {
                const QModelIndex index = view->model()->index(row, 0, view->rootIndex());
                if (index.data().toString() == text)
                    return click(view->viewport(), view->visualRect(index).center());
            }
        }
        ADD_FAILURE() << "nothing to choose: " << qPrintable(text);
    }

    // Runs steps as soon as the next step has opened a message or a menu.
    void then(const std::function<void()>& steps) { QTimer::singleShot(0, this->dialog(), steps); }

    QTemporaryDir folder;
    KslInputBox::Parameters input;
    KslInputBox::Parameters output;
    // Set by a test before a run and not deleted here. Null runs the dialog without a host
    // program.
    IFileDialogHostEx* host = nullptr;
    bool isInShell = false; // has rules of its own for dialogs
    // Keys and clicks since the run began, by which a test can tell how much work a task takes.
    int efforts = 0;
    support::ShippedSkin skin;

private:
    std::string run(int type, const std::function<void()>& steps)
    {
        KslInputBox box;
        box.init(host, nullptr, &input, &output, false);
        box.setQuillMode(isInShell);
        efforts = 0;
        // Fires only in the loop that showModal() starts below, so the steps run while this
        // function waits there. That also keeps the locals captured by reference alive.
        QTimer::singleShot(0, [&] {
            EXPECT_TRUE(waitFor([this] { return dialog() && dialog()->isActiveWindow(); }, 20000));
            steps();
            // The steps must close the dialog.
            EXPECT_FALSE(dialog());
            // Ends the run at once after a failed check, instead of waiting for the timer below.
            if (dialog())
                dialog()->cancel();
        });
        // Closes windows that the steps have left open, so that the test ends.
        QTimer end;
        // Fires first after a minute, then every 100 ms. Each time it closes one window, a popup
        // before the modal one, because a message on top must go before the dialog can.
        QObject::connect(&end, &QTimer::timeout, [&end] {
            ADD_FAILURE() << "nobody has closed the dialog";
            QWidget* const popup = QApplication::activePopupWidget();
            (popup ? popup : front())->close();
            end.start(100);
        });
        end.start(60000);
        QString paths = box.showModal(nullptr, type).join('|');
        // "/tmp/x/Letter.docx|/tmp/x/Notes.txt" becomes "Letter.docx|Notes.txt" for the folder
        // /tmp/x. Without a chosen path the result is empty.
        return paths.remove(folder.path() + '/').toStdString();
    }
};
