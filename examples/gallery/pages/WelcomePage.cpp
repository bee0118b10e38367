/*
 * Builds the start page from the list that allPages() returns. The constructor of WelcomePage
 * sorts the pages' indexes by group and spreads the groups over two columns, with a PageLink for
 * each page. An index into that list is what ties the parts together: the link reads its texts
 * through it and hands it to the window when clicked. The entries must therefore keep their places
 * while this page exists.
 */
#include "GalleryWindow.h"
#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QAbstractButton>
#include <QApplication>
#include <QLabel>
#include <QPainter>
#include <QVBoxLayout>

#include <map>

// Lists the pages of each group. Each line opens its page.

namespace {

class PageLink : public QAbstractButton
{
public:
    // The index must be valid, as it isn't checked. The link keeps a reference to the entry and no
    // copy.
    explicit PageLink(int index)
        : m_page(*allPages()[index])
    {
        // paintEvent() draws the title from m_page and not this text, which gives the button its
        // name for accessibility.
        setText(m_page.title);
        setAccessibleDescription(m_page.summary);
        setToolTip(m_page.classes);
        setCursor(Qt::PointingHandCursor);
        setFixedHeight(scaledForText(44));
        setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed); // long texts are elided
        (new NuvoThemeSupports(this))->setFocusFrameEnabled(true);
        // Looks up the window at the time of the click, because the link has no parent yet when it
        // is constructed. The cast is unchecked, so the page must be inside a GalleryWindow.
        connect(this, &QAbstractButton::clicked, this,
                [this, index] { static_cast<GalleryWindow*>(window())->showPage(index); });
    }

    // Only the width matters as a preference here, since setFixedHeight() determines the height.
    QSize sizeHint() const override { return Scaling::dpiScaledSize(QSize(320, 44)); }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        // A pressed link is usually under the mouse as well, so the colour is chosen by isDown()
        // first.
        if (isDown() || underMouse()) {
            painter.setPen(Qt::NoPen);
            painter.setBrush(KDrawHelper::getColorFromTheme("CommonThemePalette",
                                                            isDown() ? "fill-down" : "fill-hover", Qt::gray));
            painter.drawRoundedRect(rect(), scaled(4), scaled(4));
        }
        // Two lines of text share the height. Unscaled, 44 less 3 above and below leaves 38, so
        // each line gets 19 and the summary starts 19 below the title.
        const QRect inside = rect().adjusted(scaled(6), scaled(3), -scaled(6), -scaled(3));
        const QRect upper(inside.topLeft(), QSize(inside.width(), inside.height() / 2));
        // visualAlignment() turns left into right if the layout runs from right to left.
        const auto write = [&](const QRect& place, const QString& text, int pixels, const QString& color) {
            QFont font = QApplication::font();
            font.setPixelSize(scaledForText(pixels));
            KDrawHelper::drawText(&painter, place, text,
                                  QStyle::visualAlignment(layoutDirection(), Qt::AlignLeft) |
                                      Qt::AlignVCenter,
                                  font, "CommonThemePalette", nullptr, Qt::ElideRight, color);
        };
        write(upper, m_page.title, 14, "accent-text");
        write(upper.translated(0, upper.height()), m_page.summary, 12, "text-soft");
    }

private:
    const Page& m_page;
};

class WelcomePage : public QWidget
{
public:
    WelcomePage();

protected:
    // Puts the columns below each other if there is no room beside each other.
    void resizeEvent(QResizeEvent*) override
    {
        // The limit grows with the text size, so large text puts the columns below each other in a
        // wider window already.
        m_columns->setDirection(width() < scaledForText(640) ? QBoxLayout::TopToBottom
                                                             : QBoxLayout::LeftToRight);
    }

private:
    // Exists before the constructor's body runs, which fills it first and gives it to the page's
    // layout at the end.
    QBoxLayout* const m_columns = new QHBoxLayout;
};

WelcomePage::WelcomePage()
{
    auto* heading = new QLabel("corvane " + QCoreApplication::applicationVersion());
    QFont large = heading->font();
    large.setPixelSize(scaledForText(24));
    heading->setFont(large);
    auto* text = new QLabel(
        "The library that all programs of the suite are built on. Each page shows a part of it at work.");
    text->setWordWrap(true);

    // Adds each group to the shorter column.
    std::map<PageGroup, std::vector<int>> groups;
    for (size_t index = 0; index < allPages().size(); ++index)
        groups[allPages()[index]->group].push_back(int(index));
    // This page is in the start group itself, so it would otherwise show a link to itself.
    groups.erase(PageGroup::Start);
    QVBoxLayout* sides[] = {new QVBoxLayout, new QVBoxLayout};
    size_t heights[] = {0, 0};
    for (QVBoxLayout* side : sides)
        m_columns->addLayout(side, 1);
    for (const auto& [group, pages] : groups) {
        auto* box = new Group(groupTitle(group));
        auto* lines = new QVBoxLayout(box);
        lines->setSpacing(0);
        for (const int index : pages)
            lines->addWidget(new PageLink(index));
        // The comparison gives 0 for left or 1 for right, and a tie goes left. With groups of 3, 5
        // and 1 pages, the first goes left (height 4), the second right (6) and the third left
        // again (6).
        const int side = heights[1] < heights[0];
        sides[side]->addWidget(box);
        // The title of the box counts as one more line.
        heights[side] += pages.size() + 1;
    }
    // Takes up the spare height below the boxes, so that the shorter column stays at the top.
    for (QVBoxLayout* side : sides)
        side->addStretch();

    auto* layout = new QVBoxLayout(this);
    layout->addWidget(heading);
    layout->addWidget(text);
    layout->addLayout(m_columns);
}

QWidget* createPage()
{
    return new WelcomePage;
}

const Page page(PageGroup::Start, "welcome", "Welcome", "What the library has", "", createPage);

} // namespace
