/*
 * Tests a dialog that wraps a content widget: its size and rounded mask, its answer to Escape, and
 * dragging by the content. Key and mouse events are sent straight to the content or its children,
 * and the board has to react to them. The subclass counts close events and can refuse them, which
 * shows how often the board asks.
 */
#include "ui/windows/KContentBoardDlg.h"

#include "DialogTest.h"
#include "ui/windows/KContentBoardInnerBaseWidget.h"

#include <QCloseEvent>
#include <QLabel>

namespace {

class Board : public KContentBoardDlg
{
public:
    bool refuses = false;
    int closeCount = 0;

protected:
    void closeEvent(QCloseEvent* event) override
    {
        ++closeCount;
        if (refuses)
            event->ignore();
        else
            KContentBoardDlg::closeEvent(event);
    }
};

class KContentBoardDlgTest : public DialogTest
{};

TEST_F(KContentBoardDlgTest, FitsRoundItsContentAndCutsItsCorners)
{
    Board board;
    board.setBorderRadius(8);
    board.setFixedContentSize({300, 200});
    auto* content = new QWidget;
    EXPECT_FALSE(board.attachContentWidget(nullptr));
    EXPECT_TRUE(board.attachContentWidget(content));
    board.show();
    ASSERT_TRUE(waitFor([&] { return board.contentSize() == QSize(300, 200); }));
    // With a radius of 8 the corner pixel is cut off, while the middle of the upper edge, at 150
    // of 300, stays.
    const QRegion seen = board.contentParentWindow()->mask();
    EXPECT_FALSE(seen.contains(QPoint(0, 0)));
    EXPECT_TRUE(seen.contains(QPoint(150, 0)));
    board.attachContentWidget(new QLabel("other"));
    // The replaced content is hidden but not deleted, or this call would use a dead widget.
    EXPECT_FALSE(content->isVisible());
}

TEST_F(KContentBoardDlgTest, EscapeAsksOnceWhetherItMayClose)
{
    Board board;
    auto* content = new QWidget;
    board.attachContentWidget(content);
    board.show();
    // The key was pressed in a menu above the board, which it closed.
    QKeyEvent release(QEvent::KeyRelease, Qt::Key_Escape, Qt::NoModifier);
    // A release without a press of its own mustn't close the board.
    QApplication::sendEvent(content, &release);
    EXPECT_EQ(board.closeCount, 0);
    board.refuses = true;
    support::hold(content, Qt::Key_Escape);
    // A held key leads to one close event, even though the board refuses it and stays open.
    EXPECT_EQ(board.closeCount, 1);
    EXPECT_TRUE(board.isVisible());
    board.refuses = false;
    support::press(content, Qt::Key_Escape);
    EXPECT_FALSE(board.isVisible());
}

TEST_F(KContentBoardDlgTest, IsMovedByTheFreePlacesOfItsContent)
{
    Board board;
    auto* content = new QWidget;
    auto* label = new QLabel("text", content);
    label->setGeometry(0, 0, 100, 30);
    board.setFixedContentSize({300, 200});
    board.attachContentWidget(content);
    board.move(100, 100);
    board.show();
    // Until the layout has run, the points used below may lie outside the content.
    ASSERT_TRUE(waitFor([&] { return content->height() == 200; }));
    const auto drag = [&](const QPoint& from) {
        const QPoint start = board.pos();
        QWidget* widget = content->childAt(from) ? content->childAt(from) : content;
        const QPoint position = widget->mapFrom(content, from);
        support::sendMouse(widget, QEvent::MouseButtonPress, position);
        support::sendMouse(widget, QEvent::MouseMove, position + QPoint(30, 20));
        // A board that followed the pointer by (30, 20) has it at the first local position again.
        support::sendMouse(widget, QEvent::MouseButtonRelease, position);
        return board.pos() - start;
    };
    EXPECT_EQ(drag({150, 100}), QPoint(30, 20));
    // The point (50, 15) is on the label of 100 by 30, which keeps the mouse until it is added to
    // the drag area.
    EXPECT_EQ(drag({50, 15}), QPoint());
    board.addChildToDragArea(label);
    EXPECT_EQ(drag({50, 15}), QPoint(30, 20));
}

} // namespace
