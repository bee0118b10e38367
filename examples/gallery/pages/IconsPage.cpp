#include "Pages.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QApplication>
#include <QDirIterator>
#include <QPainter>
#include <QRegularExpression>
#include <QVBoxLayout>
#include <QWidget>

using namespace KDrawHelper;

namespace {

struct Look
{
    const char* caption;
    int size;
    QIcon::Mode mode = QIcon::Normal;
    QIcon::State state = QIcon::Off;
};

const std::vector<Look> Looks = {
    {"16", 16},
    {"24", 24},
    {"hovered", 16, QIcon::Active},
    {"pressed", 16, QIcon::Selected},
    {"disabled", 16, QIcon::Disabled},
    {"checked", 16, QIcon::Normal, QIcon::On},
    {"hovered", 16, QIcon::Active, QIcon::On},
    {"pressed", 16, QIcon::Selected, QIcon::On},
    {"disabled", 16, QIcon::Disabled, QIcon::On},
};

constexpr int NameWidth = 230;
constexpr int LookWidth = 58;

// One row with an icon in every size and state. Without an icon, contains the captions.
class IconLine : public QWidget
{
public:
    IconLine(const QString& name, const QIcon& icon, bool checkable)
        : m_name(name)
        , m_icon(icon)
        , m_checkable(checkable)
    {
        setFixedSize(
            Scaling::dpiScaledSize(NameWidth + LookWidth * int(Looks.size()), icon.isNull() ? 24 : 27));
        setAccessibleName(name);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        QFont font = QApplication::font();
        font.setPixelSize(scaled(12));
        QRect cell(QPoint(), Scaling::dpiScaledSize(NameWidth, 0));
        cell.setHeight(height());
        const auto write = [&](const QString& text, int alignment, const QString& color) {
            drawText(&painter, cell, text, alignment | Qt::AlignVCenter, font, "common", nullptr,
                     Qt::ElideRight, color);
        };
        write(m_name, Qt::AlignLeft, "text");
        // White icons are for coloured backgrounds.
        if (m_name.endsWith("_white"))
            painter.fillRect(rect().adjusted(cell.width(), 0, 0, 0),
                             getColorFromTheme("CommonThemePalette", "accent", Qt::blue));
        for (const Look& look : Looks) {
            cell = QRect(cell.right() + 1, 0, scaled(LookWidth), height());
            if (m_icon.isNull()) {
                write(look.caption, Qt::AlignHCenter, "text-soft");
            } else if (look.state == QIcon::Off || m_checkable) {
                QRect place(QPoint(), Scaling::dpiScaledSize(look.size, look.size));
                place.moveCenter(cell.center());
                m_icon.paint(&painter, place, Qt::AlignCenter, look.mode, look.state);
            }
        }
    }

private:
    const QString m_name;
    const QIcon m_icon;
    const bool m_checkable;
};

// Creates an area whose icons have other colours of the skin.
QWidget* createArea()
{
    auto* area = new QWidget;
    auto* layout = new QVBoxLayout(area);
    layout->setSpacing(0);
    layout->setContentsMargins(0, 0, 0, scaled(12));
    regIconColorGroup(area, "GalleryArea");
    for (const char* name : {"button_stroke_plus", "combobox_stroke_search", "editor_stroke_show"}) {
        const QIcon icon = bindIconStyleColor(loadIcon(name), area);
        layout->addWidget(new IconLine(QString("Colored: ") + name, icon, false));
    }
    return area;
}

QWidget* createPage()
{
    // The icons, keyed by their names. The value is whether they have a checked state.
    QMap<QString, bool> icons;
    const QRegularExpression parts(
        "^(.+?)(_[sml])?(_\\d+)?(_selected|_unselected)?(_hover|_click|_disable)?$");
    for (QDirIterator files(":/shared/corvane"); files.hasNext();) {
        const auto match = parts.match(QFileInfo(files.next()).completeBaseName());
        icons[match.captured(1)] |= !match.captured(4).isEmpty();
    }

    auto* page = new QWidget;
    auto* layout = new QVBoxLayout(page);
    layout->setSpacing(0);
    layout->addWidget(new IconLine(QString(), QIcon(), false));
    layout->addWidget(createArea());
    for (auto icon = icons.begin(); icon != icons.end(); ++icon)
        layout->addWidget(new IconLine(icon.key(), loadIcon(icon.key()), *icon));
    layout->addStretch();
    return page;
}

const Page page(PageGroup::Look, "icons", "Icons", "Every icon in every size and state",
                "KDrawHelper::loadIcon", createPage);

} // namespace
