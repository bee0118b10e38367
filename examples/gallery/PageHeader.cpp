/*
 * Shows a page's title, summary and classes in three labels above a thin line. setPage() changes
 * only the text, while applySkin() sets fonts and colour, once at the start and again after each
 * change of the skin, so the two can run in any order.
 */
#include "PageHeader.h"

#include "Pages.h"

#include "ui/draw/DesignPixels.h"
#include "ui/theme/NuvoSkin.h"

#include <QApplication>
#include <QLabel>
#include <QPainter>
#include <QVBoxLayout>

PageHeader::PageHeader()
    : m_title(new QLabel)
    , m_summary(new QLabel)
    , m_classes(new QLabel)
{
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(scaled(2));
    for (QLabel* label : {m_title, m_summary, m_classes}) {
        label->setWordWrap(true);
        // Keeps a "<" in a text from being read as markup.
        label->setTextFormat(Qt::PlainText);
        layout->addWidget(label);
    }
    m_classes->setTextInteractionFlags(Qt::TextSelectableByMouse);
    connect(KDrawHelper::currentSkin(), &NuvoSkin::inner_skinChanged, this, &PageHeader::applySkin);
    // The signal reports only later changes, so the first look is set here.
    applySkin();
}

void PageHeader::setPage(const Page& page)
{
    m_title->setText(page.title);
    m_summary->setText(page.summary);
    m_classes->setText(page.classes);
}

// Draws a line below the text, because the page scrolls under it.
void PageHeader::paintEvent(QPaintEvent*)
{
    const QRect inside = contentsRect();
    // The colour is looked up at each painting, so applySkin() needn't handle it.
    QPainter(this).fillRect(inside.left(), height() - scaled(1), inside.width(), scaled(1),
                            KDrawHelper::getColorFromTheme("CommonThemePalette", "line", Qt::gray));
}

void PageHeader::applySkin()
{
    QFont font = QApplication::font();
    font.setPixelSize(scaledForText(12));
    m_classes->setFont(font);
    // The same font object is reused; bold is set only now, so the classes stay in normal weight.
    font.setPixelSize(scaledForText(20));
    font.setBold(true);
    m_title->setFont(font);
    QPalette palette;
    palette.setColor(QPalette::WindowText,
                     KDrawHelper::getColorFromTheme("CommonThemePalette", "text-soft", Qt::gray));
    m_classes->setPalette(palette);
}
