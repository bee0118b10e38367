/*
 * Builds the gallery's window and switches between its pages. One index identifies a page in
 * allPages(), in the list and in the stack, so all three must keep the same order. The stack gets
 * an empty scroll area for each page at the start, and showPage() fills it on the first visit. To
 * take pictures of a page, call showPage(), then fitPage(), then pagePicture(), repeated while
 * scrollOn() returns true.
 */
#include "GalleryWindow.h"

#include "Host.h"
#include "PageHeader.h"
#include "PageList.h"
#include "Pages.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/KDrawHelperWidget.h"
#include "ui/skin/KDrawHelperStatistics.h"
#include "ui/skin/NuvoThemeSupports.h"
#include "ui/skin/SuiteSkin.h"
#include "ui/theme/NuvoSkin.h"

#include <QComboBox>
#include <QCoreApplication>
#include <QHBoxLayout>
#include <QImage>
#include <QScreen>
#include <QScrollArea>
#include <QScrollBar>
#include <QStackedWidget>
#include <QVBoxLayout>

namespace {

constexpr int ListWidth = 240;
constexpr QSize StartSize{1160, 800};
constexpr int TallestPicture = 4000;
constexpr int PageMargin = 16;
constexpr int TitleBarHeight = 40; // the approximate height of the desktop's title bar

bool isReachedByTab(const QWidget* widget)
{
    // Uses isHidden() and not isVisible(), because no widget is visible yet on a page that hasn't
    // been shown.
    return widget->focusPolicy() & Qt::TabFocus && widget->isEnabled() && !widget->isHidden();
}

QScrollArea* scrollerOf(const QStackedWidget& stack)
{
    // The cast holds because the constructor adds nothing but scroll areas to the stack.
    return static_cast<QScrollArea*>(stack.currentWidget());
}

} // namespace

GalleryWindow::GalleryWindow()
    : m_list(new PageList)
    , m_header(new PageHeader)
    , m_stack(new QStackedWidget)
{
    setWindowTitle(tr("Gallery"));
    // Keeps the window with its title bar on the screen. Without scaling, 1366 x 728 available
    // pixels leave room for 1366 x 688, so the window starts at 1160 x 688.
    const QSize room = screen()->availableSize() - QSize(0, scaled(TitleBarHeight));
    resize(Scaling::dpiScaledSize(StartSize).boundedTo(room));

    m_list->setFixedWidth(scaled(ListWidth));
    for (const Page* page : allPages()) {
        auto* scroller = new QScrollArea;
        scroller->setAccessibleName(page->title);
        scroller->setFrameShape(QFrame::NoFrame);
        scroller->setWidgetResizable(true);
        (new NuvoThemeSupports(scroller))->setFocusFrameEnabled(true);
        m_stack->addWidget(scroller);
    }

    auto* pages = new QVBoxLayout;
    pages->addWidget(m_list);
    pages->addWidget(createSkinBox());

    auto* content = new QVBoxLayout;
    content->setSpacing(0);
    // The page's margin plus the style's layout margin, which is where the contents of a page with
    // a default layout begin, so that header and page line up.
    const int side = scaled(PageMargin) + style()->pixelMetric(QStyle::PM_LayoutLeftMargin);
    m_header->setContentsMargins(side, 0, side, scaled(8));
    content->addWidget(m_header);
    content->addWidget(m_stack, 1);

    auto* layout = new QHBoxLayout(this);
    layout->addLayout(pages);
    layout->addLayout(content, 1);

    connect(m_list, &PageList::pageChosen, this, &GalleryWindow::showPage);
    showPage(0);
}

QWidget* GalleryWindow::createSkinBox()
{
    auto* box = new QComboBox;
    // Screen readers read the combo box's text as its name, and then this tool tip.
    box->setToolTip(tr("Skin"));
    for (const QString& name : skinNames())
        box->addItem(skinTitle(name), name);
    // Selects the skin in use, and first adds an entry if the skin isn't in the box. It runs once
    // now and again after each change of skin, including changes made elsewhere.
    const auto showCurrent = [box] {
        const QString name = currentSkinName();
        if (box->findData(name) < 0) // a downloaded skin
            box->addItem(skinTitle(name), name);
        box->setCurrentIndex(box->findData(name));
    };
    showCurrent();
    connect(KDrawHelper::currentSkin(), &NuvoSkin::inner_skinChanged, box, showCurrent);
    // activated() is emitted only for the user's choices. The setCurrentIndex() call above
    // therefore doesn't choose a skin again.
    connect(box, QOverload<int>::of(&QComboBox::activated), this,
            [box] { corvane::chooseSkin(box->currentData().toString()); });
    return box;
}

void GalleryWindow::showPage(int index)
{
    // An index out of range gives null, and the shown page stays.
    auto* scroller = qobject_cast<QScrollArea*>(m_stack->widget(index));
    if (!scroller)
        return;
    // True only on the first visit. Later visits show the same page with its state.
    if (!scroller->widget()) {
        KDrawHelper::regUISurface(scroller->viewport(), allPages()[index]->name);
        QWidget* page = allPages()[index]->create();
        page->setContentsMargins(
            Scaling::dpiScaledMargins(PageMargin, PageMargin / 2, PageMargin, PageMargin));
        scroller->setWidget(page);
        // If a page has no controls, it gets the focus itself, so that the keyboard can scroll it.
        const QWidgetList widgets = page->findChildren<QWidget*>();
        // A scroll area takes the focus by default. If the page has a control for the Tab key,
        // that extra stop is removed.
        if (std::any_of(widgets.begin(), widgets.end(), isReachedByTab))
            scroller->setFocusPolicy(Qt::NoFocus);
    }
    m_list->setCurrentPage(index);
    m_header->setPage(*allPages()[index]);
    m_header->setVisible(allPages()[index]->group != PageGroup::Start);
    m_stack->setCurrentIndex(index);
}

bool GalleryWindow::fitPage()
{
    // The width is set first, because a page's height can depend on it.
    resize(scaled(StartSize.width()), height());
    // Handles the pending layout requests now, because the sizes read below would otherwise be
    // those from before the resize.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
    const QScrollArea* const scroller = scrollerOf(*m_stack);
    // The height that the window needs besides the page, such as for the header.
    const int around = height() - m_stack->height();
    scroller->verticalScrollBar()->setValue(0);
    const QWidget* const page = scroller->widget();
    const QSize needed = page->sizeHint().expandedTo(page->minimumSizeHint());
    // With 60 pixels around it and no scaling, a page of 1500 makes the window 1560 tall. A page
    // of 300 leaves it at 800, and one of 5000 stops at 4000, with the rest reached by scrollOn().
    resize(scaled(StartSize.width()),
           qBound(scaled(StartSize.height()), needed.height() + around, scaled(TallestPicture)));
    return page->minimumSizeHint().width() <= scroller->viewport()->width();
}

bool GalleryWindow::scrollOn()
{
    QScrollBar* const bar = scrollerOf(*m_stack)->verticalScrollBar();
    const int before = bar->value();
    // The scroll bar limits the value to its maximum, so an unchanged value means the end. With a
    // step of 740 and a maximum of 900, the values are 0, 740 and 900, and the last part overlaps
    // the one before.
    bar->setValue(before + bar->pageStep());
    return bar->value() != before;
}

QImage GalleryWindow::pagePicture()
{
    // Takes the stack alone, so the header isn't in the picture either. The format has no
    // transparency.
    return m_stack->grab().toImage().convertToFormat(QImage::Format_RGB32);
}

#include "moc_GalleryWindow.cpp"
