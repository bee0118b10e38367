/*
 * Checks that orderFocusAsLaidOut() puts the widgets below a parent in the order of its layouts,
 * nested ones included, and leaves the window's other widgets where they were in the focus chain.
 */
#include "ui/controls/FocusOrder.h"

#include "support/GuiTest.h"

#include <QHBoxLayout>
#include <QLineEdit>

namespace {

using FocusOrderTest = support::GuiTest;

TEST_F(FocusOrderTest, FollowsTheLayoutWhateverWasMadeFirst)
{
    QWidget window;
    QLineEdit before(&window);
    QWidget parent(&window);
    QLineEdit after(&window);
    QLineEdit last(&parent);
    QWidget box(&parent); // doesn't take the focus itself
    QLineEdit inBox(&box);
    QLineEdit first(&parent);
    auto* const row = new QHBoxLayout(&parent);
    auto* const inner = new QHBoxLayout;
    row->addWidget(&first);
    row->addLayout(inner);
    inner->addWidget(&box);
    row->addWidget(&last);
    // The second pass starts from a chain that is already in order and must not change it. The
    // chain is a ring, so the walk ends at the window.
    for (int time = 0; time < 2; ++time) {
        orderFocusAsLaidOut(&parent);
        QWidget* widget = &window;
        for (QWidget* next : std::initializer_list<QWidget*>{&before, &parent, &first, &box, &inBox, &last,
                                                             &after, &window}) {
            EXPECT_EQ(widget->nextInFocusChain(), next);
            EXPECT_EQ(next->previousInFocusChain(), widget);
            widget = next;
        }
    }
}

} // namespace
