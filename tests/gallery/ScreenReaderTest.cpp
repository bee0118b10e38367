/*
 * Shows the gallery window and asks Qt's accessibility interface for the name, role and state of
 * the visible controls that the Tab key can reach. One test walks through the gallery's pages; the
 * other clicks the buttons on the page "dialogs" and inspects each dialog from a timer while it is
 * modal. Both pass a parent widget to checkControls(), which picks the controls and hands them to
 * checkControl(), where the expectations are.
 */
#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "support/HostTest.h"
#include "ui/controls/NuvoButton.h"

#include <QAccessible>
#include <QGroupBox>
#include <QScrollArea>
#include <QStackedWidget>
#include <QTimer>

namespace {

// Checks the names that screen readers get for everything that can have the keyboard focus.
class ScreenReaderTest : public support::HostTest
{
protected:
    ScreenReaderTest()
    {
        setUpSkin(application, false);
        window = std::make_unique<GalleryWindow>();
        window->show();
    }

    static void checkControls(const QWidget& parent)
    {
        for (QWidget* widget : parent.findChildren<QWidget*>()) {
            // Controls on pages that aren't shown are invisible and skipped here, so a caller has
            // to show a page before checking it. A widget with a focus proxy passes the focus on,
            // and the proxy is checked in its own right.
            if (widget->isVisible() && widget->focusPolicy() & Qt::TabFocus && !widget->focusProxy())
                checkControl(widget);
        }
    }

    std::unique_ptr<GalleryWindow> window;

private:
    static void checkControl(QWidget* widget)
    {
        // Qt owns the interface and keeps it for the widget, so it must not be deleted here.
        const QAccessibleInterface* accessible = QAccessible::queryAccessibleInterface(widget);
        const QString name = accessible->text(QAccessible::Name);
        const QAccessible::State state = accessible->state();
        SCOPED_TRACE(widget->metaObject()->className() + (": " + name).toStdString());

        EXPECT_FALSE(name.isEmpty());
        // Qt uses the group's title for controls without a name.
        const auto* group = qobject_cast<QGroupBox*>(widget->parentWidget());
        EXPECT_FALSE(group && name == group->title());
        if (!qobject_cast<QScrollArea*>(widget)) {
            // Client is the role that Qt reports for a plain widget it knows nothing more about.
            // Scroll areas are exempt, as they have no better role of their own.
            EXPECT_NE(accessible->role(), QAccessible::Client);
        }
        EXPECT_EQ(state.disabled, !widget->isEnabled());
        if (const auto* button = qobject_cast<QAbstractButton*>(widget)) {
            EXPECT_EQ(state.checkable, button->isCheckable());
            EXPECT_EQ(state.checked, button->isChecked());
        }
    }
};

TEST_F(ScreenReaderTest, ControlsOfThePagesHaveNameRoleAndState)
{
    for (size_t index = 0; index < allPages().size(); ++index) {
        SCOPED_TRACE(allPages()[index]->name.toStdString());
        window->showPage(int(index));
        checkControls(*window);
    }
}

TEST_F(ScreenReaderTest, ControlsOfDialogsHaveNameRoleAndState)
{
    window->showPage(pageIndex("dialogs"));
    int count = 0;
    for (NuvoButton* button : window->findChild<QStackedWidget*>()->findChildren<NuvoButton*>()) {
        SCOPED_TRACE(button->text().toStdString());
        // The timer is set before the click because click() doesn't return while the dialog runs
        // its own event loop. That loop fires the timer, and closing the dialog lets click()
        // return.
        QTimer::singleShot(0, window.get(), [&] {
            QWidget* dialog = QApplication::activeModalWidget();
            // A failure leaves only the lambda, not the test, and the dialog is then not counted.
            ASSERT_TRUE(dialog);
            const QAccessibleInterface* accessible = QAccessible::queryAccessibleInterface(dialog);
            EXPECT_EQ(accessible->role(), QAccessible::Dialog);
            EXPECT_FALSE(accessible->text(QAccessible::Name).isEmpty());
            // A '<' would mean that markup of a rich text has got into what is read aloud.
            EXPECT_FALSE(accessible->text(QAccessible::Description).contains('<'));
            checkControls(*dialog);
            dialog->close();
            ++count;
        });
        button->click();
    }
    // Without this, the test would also pass if no dialog had opened at all.
    EXPECT_GE(count, 4);
}

} // namespace
