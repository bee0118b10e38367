#include "GalleryWindow.h"

#include "Pages.h"

#include <QHBoxLayout>
#include <QImage>
#include <QListWidget>
#include <QScrollArea>
#include <QStackedWidget>

namespace {

constexpr int ListWidth = 200;
constexpr QSize StartSize{1100, 760};

} // namespace

GalleryWindow::GalleryWindow()
    : m_list(new QListWidget)
    , m_stack(new QStackedWidget)
{
    setWindowTitle(tr("Gallery"));
    resize(StartSize);

    m_list->setFixedWidth(ListWidth);
    m_list->setFrameShape(QFrame::NoFrame);
    for (const Page& page : allPages()) {
        m_list->addItem(page.title);
        auto* scroller = new QScrollArea;
        scroller->setFrameShape(QFrame::NoFrame);
        scroller->setWidgetResizable(true);
        m_stack->addWidget(scroller);
    }

    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addWidget(m_list);
    layout->addWidget(m_stack);

    connect(m_list, &QListWidget::currentRowChanged, this, &GalleryWindow::showPage);
    m_list->setCurrentRow(0);
}

void GalleryWindow::showPage(int index)
{
    auto* scroller = qobject_cast<QScrollArea*>(m_stack->widget(index));
    if (!scroller)
        return;
    if (!scroller->widget()) {
        QWidget* page = allPages()[index].create();
        page->setContentsMargins(16, 16, 16, 16);
        scroller->setWidget(page);
    }
    m_list->setCurrentRow(index);
    m_stack->setCurrentIndex(index);
}

QImage GalleryWindow::pagePicture()
{
    return m_stack->grab().toImage().convertToFormat(QImage::Format_RGB32);
}

#include "moc_GalleryWindow.cpp"
