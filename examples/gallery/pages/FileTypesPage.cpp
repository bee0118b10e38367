/*
 * Fills one grid with the icons that KFileFilter lists and the filters it offers to file dialogs.
 * The constructor adds four groups of icons, then eight sets of filters; a block is a heading
 * followed by rows with icons, a name and a text. The blocks share the counter m_row, so the order
 * of the calls is the order on the page. Whoever starts a row must raise the counter first,
 * because addIcon and addText write into the current row.
 */
#include "Pages.h"

#include "ui/controls/NuvoIconWidget.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/icons/KFileFilter.h"

#include <QGridLayout>
#include <QLabel>
#include <QRegularExpression>

using namespace KDrawHelper;

namespace {

class FileTypesPage : public QWidget
{
public:
    FileTypesPage()
        : m_layout(new QGridLayout(this))
    {
        QFont small = font();
        small.setPixelSize(scaled(12));
        setFont(small);
        m_layout->setVerticalSpacing(scaled(3));
        m_layout->setColumnStretch(NameColumn, 3);
        m_layout->setColumnStretch(TextColumn, 2);
        addIcons(tr("Files"), KFileFilter::GroupFormat);
        addIcons(tr("Files in the cloud"), KFileFilter::GroupOnline);
        addIcons(tr("Folders"), KFileFilter::GroupFolder);
        addIcons(tr("Other files"), KFileFilter::GroupOther);

        addFilters(tr("All programs"), FilterAll);
        addFilters(tr("Writer"), FilterWriter);
        addFilters(tr("Spreadsheets"), FilterSpreadsheet);
        addFilters(tr("Presentations"), FilterPresentation);
        addFilters(tr("PDF"), FilterPdf);
        addFilters(tr("OFD"), FilterOfd);
        addFilters(tr("Flow charts"), FilterFlow);
        addFilters(tr("Mind maps"), FilterMind);
    }

private:
    // The first columns contain icons, the others text.
    static constexpr int NameColumn = 2;
    static constexpr int TextColumn = 3;

    void addHeading(const QString& text)
    {
        auto* heading = new QLabel("<b>" + text + "</b>");
        heading->setContentsMargins(0, scaled(12), 0, 0);
        // Raising before use leaves row 0 empty. The column span of -1 stretches the heading to
        // the last column of the grid.
        m_layout->addWidget(heading, ++m_row, 0, 1, -1);
    }

    void addIcon(const QIcon& icon, int size, int column)
    {
        auto* sample = new NuvoIconWidget;
        sample->setIcon(icon);
        sample->setIconSize(Scaling::dpiScaledSize(size, size));
        m_layout->addWidget(sample, m_row, column, Qt::AlignCenter);
    }

    void addText(const QString& text, int column)
    {
        auto* label = new QLabel(text);
        label->setWordWrap(true);
        m_layout->addWidget(label, m_row, column);
    }

    void addIcons(const QString& title, KFileFilter::FileTypeGroup group)
    {
        addHeading(title);
        // A QMap is sorted by key, so the rows come in the order of the icon names.
        const QMap<QString, QStringList> icons = KFileFilter::instance()->getFileTypeIconExtMap(group);
        for (auto icon = icons.begin(); icon != icons.end(); ++icon) {
            ++m_row;
            // Size 16 goes to column 0 and size 24 to column 1. A third size would run into
            // NameColumn.
            int column = 0;
            for (const int size : {16, 24})
                addIcon(loadIcon(icon.key()), size, column++);
            addText(icon.key(), NameColumn);
            addText(icon->join(", "), TextColumn);
        }
    }

    void addFilters(const QString& title, KFileFilterType type)
    {
        addHeading(tr("Filters of file dialogs: %1").arg(title));
        // Names and patterns alternate: "Text|*.txt|Web|*.htm;*.html" gives four parts and two
        // rows. The loop drops a last part without a partner, so an empty string gives no row.
        const QStringList filters = KFileFilter::instance()->getFileFilter(type).split('|');
        for (int i = 0; i + 1 < filters.size(); i += 2) {
            ++m_row;
            // Takes what follows the last dot of the first pattern: "*.htm;*.html" gives "htm".
            // "*.*" gives "*", which is no suffix, so the icon is then loaded by type.
            const QString suffix = filters[i + 1].section(';', 0, 0).section('.', -1);
            addIcon(suffix == "*" ? loadFileIconByType("other", false, true)
                                  : loadFileIconBySuffix(suffix, false, true),
                    16, 0);
            addText(filters[i], NameColumn);
            // The blanks allow line breaks.
            addText(filters[i + 1].split(QRegularExpression("; ?")).join("; "), TextColumn);
        }
    }

    QGridLayout* m_layout;
    int m_row = 0;
};

QWidget* createPage()
{
    return new FileTypesPage;
}

const Page page(PageGroup::Machine, "file-types", "File types",
                "Icons and names of files and folders, and file filters", "KFileFilter", createPage);

} // namespace
