/*
 * Builds four sample windows and passes their factory functions, each with a caption, to
 * pageOfWindows. The main window puts a hand-made title bar above a text field; the bar moves,
 * minimizes, maximizes and closes whatever window() returns at that moment. The two notices share
 * one class and differ in a single switch. The Page constant at the end ties createPage to the
 * page's texts.
 */
#include "Pages.h"
#include "pages/PageParts.h"
#include "pages/WindowPictures.h"
#include "ui/draw/Scaling.h"

#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/windows/KContentBoardDlg.h"
#include "ui/windows/NuvoInnerShadowMaskManager.h"
#include "ui/windows/NuvoMainWindow.h"
#include "ui/windows/NuvoShadowLine.h"
#include "ui/windows/UpdateFullPacketMsgBox.h"

#include <QCheckBox>
#include <QLabel>
#include <QMouseEvent>
#include <QPlainTextEdit>
#include <QWindow>

namespace {

// A title bar that the program draws itself.
class TitleBar : public QWidget
{
public:
    TitleBar()
    {
        auto* layout = new QHBoxLayout(this);
        layout->setContentsMargins(scaled(12), scaled(6), scaled(6), scaled(6));
        layout->addWidget(new QLabel("Letter to the council"), 1);
        // The lambdas look up window() at the click and not here: while this constructor runs, the
        // bar has no parent and would find itself.
        layout->addWidget(button("Minimize", "frame_title_minimize", [this] { window()->showMinimized(); }));
        layout->addWidget(button("Maximize", "frame_title_maximize", [this] { toggleMaximized(); }));
        layout->addWidget(button("Close", "frame_title_close", [this] { window()->close(); }));
    }

protected:
    void mousePressEvent(QMouseEvent* event) override
    {
        // The window system carries out the drag, so no move events are handled here.
        // windowHandle() is null until the window has its native counterpart, so this relies on a
        // window that is already shown.
        if (event->button() == Qt::LeftButton)
            window()->windowHandle()->startSystemMove();
    }
    void mouseDoubleClickEvent(QMouseEvent*) override { toggleMaximized(); }

private:
    template<typename Function>
    NuvoButton* button(const QString& name, const char* icon, Function clicked)
    {
        auto* made = named(name, new NuvoCloseButton(this, false));
        made->setIcon(KDrawHelper::loadIcon(icon));
        // Leaves the keyboard focus in the text when a button is clicked.
        made->setFocusPolicy(Qt::NoFocus);
        QObject::connect(made, &NuvoButton::clicked, this, clicked);
        return made;
    }
    void toggleMaximized()
    {
        // Asks the window instead of keeping a flag, which would go stale when the window system
        // changes the state.
        if (window()->isMaximized())
            window()->showNormal();
        else
            window()->showMaximized();
    }
};

QWidget* mainWindow(QWidget* parent)
{
    auto* window = new NuvoMainWindow(parent);
    window->setWindowTitle("Letter to the council");
    auto* content = new QWidget;
    auto* layout = new QVBoxLayout(content);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    auto* bar = new TitleBar;
    auto* text = named("Letter", new QPlainTextEdit("The bar above casts its shadow on this text."));
    text->setFrameShape(QFrame::NoFrame);
    layout->addWidget(bar);
    layout->addWidget(text);
    window->setCentralWidget(content);
    window->resize(Scaling::dpiScaledSize(420, 200));
    // Centres the window over its parent. This needs the final size, so it follows resize(). With
    // a parent of 800 x 600 at (100, 100) and a window of 420 x 200, the centres are (499, 399)
    // and (209, 99), so the window goes to (290, 300).
    if (parent)
        window->move(parent->geometry().center() - window->rect().center());
    window->attachShadowBorder();

    NuvoInnerShadowMaskManager* shadows = NuvoInnerShadowMaskManager::instance();
    shadows->createWidget(content);
    shadows->addShadow(bar, KInnerShadowWindow::ShadowItem::Bottom);
    return window;
}

QWidget* contentBoard(QWidget* parent)
{
    auto* board = new KContentBoardDlg(parent);
    board->setWindowTitle("Templates");
    board->setBorderRadius(scaled(8));
    auto* content = new QWidget;
    auto* layout = new QVBoxLayout(content);
    layout->setContentsMargins(Scaling::dpiScaledMargins(24, 24, 24, 24));
    layout->addWidget(new QLabel("Start with a template"));
    layout->addWidget(new QCheckBox("Letter"));
    layout->addWidget(new QCheckBox("Minutes"));
    layout->addStretch();
    auto* choose = new NuvoButton("Choose");
    QObject::connect(choose, &NuvoButton::clicked, board, &QWidget::close);
    layout->addWidget(choose, 0, Qt::AlignRight);
    board->attachContentWidget(content);
    board->setFixedContentSize(Scaling::dpiScaledSize(360, 200));
    return board;
}

QWidget* installNotice(QWidget* parent)
{
    return new UpdateFullPacketMsgBox(parent);
}

QWidget* installedNotice(QWidget* parent)
{
    auto* notice = new UpdateFullPacketMsgBox(parent);
    notice->setInstalledState(true);
    return notice;
}

QWidget* createPage()
{
    // The functions are passed uncalled, so pageOfWindows supplies the parent; mainWindow also
    // copes with a null one.
    return pageOfWindows({{"Main window", mainWindow},
                          {"Content board", contentBoard},
                          {"Install notice", installNotice},
                          {"Installed notice", installedNotice}});
}

const Page page(PageGroup::Windows, "mainwindows", "Main windows and boards",
                "Main windows with their own title bar, and boards",
                "NuvoMainWindow, KContentBoardDlg, UpdateFullPacketMsgBox", createPage);

} // namespace
