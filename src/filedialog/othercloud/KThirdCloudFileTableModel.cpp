/*
 * Holds the content of one cloud folder as a flat table and filters it by file name for the list.
 * setItems() replaces all rows at once, and each cell is worked out from its item when the view
 * asks for it. The type text and the icon both depend on suffixOf(), which can fall back on a
 * suffix that the item has besides its name. The proxy reads the items directly from the model and
 * lets folders through whatever the patterns are.
 */
#include "filedialog/othercloud/KThirdCloudFileTableModel.h"

#include "filedialog/FileIcons.h"
#include "filedialog/FileTexts.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QDir>
#include <QFileInfo>

#include <algorithm>

using K3rdCloud::KCloudFileItemInfo;

namespace {

struct Kind
{
    const char* name;
    const char* suffixes;
};

// The macro only marks the names for translation. kindOf() translates them when they are shown.
constexpr Kind Kinds[] = {
    {QT_TRANSLATE_NOOP("QObject", "DOC"), "vek vekt doc dot docx dotx docm dotm"},
    {QT_TRANSLATE_NOOP("QObject", "XLSX"), "plix plixt xls xlt xlsx xlsm xltx xltm xlsb"},
    {QT_TRANSLATE_NOOP("QObject", "PPTX"), "orvo orvot ppt pps pot pptx ppsx potx"},
    {QT_TRANSLATE_NOOP("QObject", "PDF"), "pdf"},
};

// Returns the kind of file, or null if no program of the suite opens it.
const char* kindOfSuffix(const QString& suffix)
{
    for (const Kind& kind : Kinds) {
        // Split into whole words, because a search in the plain string would also accept parts
        // such as "oc".
        if (QString(kind.suffixes).split(' ').contains(suffix, Qt::CaseInsensitive))
            return kind.name;
    }
    return nullptr;
}

QString suffixOf(const KCloudFileItemInfo& item)
{
    const QString suffix = QFileInfo(item.name).suffix();
    // The name's own suffix wins if its kind is known: "Plan.docx" gives "docx". Otherwise
    // customSuffix is used if there is one, so "Plan" with "vek" gives "vek", while "a.zip"
    // without one stays "zip".
    return kindOfSuffix(suffix) || item.customSuffix.isEmpty() ? suffix : item.customSuffix;
}

QString kindOf(const KCloudFileItemInfo& item)
{
    if (item.isFolder())
        return QObject::tr("Folder");
    const char* const kind = kindOfSuffix(suffixOf(item));
    return kind ? QObject::tr(kind) : QString();
}

QString sizeOf(const KCloudFileItemInfo& item)
{
    if (item.isFolder())
        return {};
    // Whole units of 1000 bytes, rounded down: 2500 gives "2KB" and 999 gives "0KB".
    return item.size == 0 ? "--" : QString::number(item.size / 1000) + "KB";
}

} // namespace

void KThirdCloudFileTableModel::setItems(const QList<KCloudFileItemInfo>& items)
{
    // The reset makes views drop their indexes and selection. Pointers from item() and find() are
    // invalid afterwards.
    beginResetModel();
    m_items = items;
    endResetModel();
}

const KCloudFileItemInfo* KThirdCloudFileTableModel::find(const QString& name) const
{
    const auto found = std::find_if(m_items.begin(), m_items.end(),
                                    [&](const KCloudFileItemInfo& item) { return item.name == name; });
    // The comparison is case-sensitive, and the first match wins.
    return found == m_items.end() ? nullptr : &*found;
}

int KThirdCloudFileTableModel::rowCount(const QModelIndex& parent) const
{
    return parent.isValid() ? 0 : m_items.size();
}

int KThirdCloudFileTableModel::columnCount(const QModelIndex& parent) const
{
    return parent.isValid() ? 0 : int(ColumnCount);
}

QVariant KThirdCloudFileTableModel::data(const QModelIndex& index, int role) const
{
    if (!index.isValid())
        return {};
    const KCloudFileItemInfo& item = m_items[index.row()];
    if (role == Qt::DecorationRole && index.column() == Name) {
        if (item.isFolder())
            return KDrawHelper::loadIcon("format_fill_folder");
        // The file isn't looked up on disk. A made-up name carries the suffix, so that
        // customSuffix counts for the icon too.
        return fileIconFor(this, QFileInfo("file." + suffixOf(item)));
    }
    if (role != Qt::DisplayRole)
        return {};
    switch (index.column()) {
    case Name:
        return item.name;
    case Modified:
        return formatFileTime(item.modifyTm);
    case Type:
        return kindOf(item);
    default:
        return sizeOf(item);
    }
}

void KThirdCloudFileTableModel::onIconGot(const QIcon&)
{
    // The rows that use the icon aren't tracked, so the whole name column is refreshed. An empty
    // table has no valid index to report.
    if (!m_items.isEmpty())
        Q_EMIT dataChanged(index(0, Name), index(m_items.size() - 1, Name), {Qt::DecorationRole});
}

QVariant KThirdCloudFileTableModel::headerData(int section, Qt::Orientation orientation, int role) const
{
    // The order must match the Column enum, because the section is used as the index.
    const QString titles[] = {tr("Name"), tr("Modified"), tr("Type"), tr("Size")};
    return orientation == Qt::Horizontal && role == Qt::DisplayRole ? titles[section] : QVariant();
}

void KThirdCloudFileTableProxyModel::setPatterns(const QStringList& patterns)
{
    m_patterns = patterns;
    invalidateFilter();
}

bool KThirdCloudFileTableProxyModel::filterAcceptsRow(int row, const QModelIndex& parent) const
{
    // The cast is unchecked, so the source must be a KThirdCloudFileTableModel.
    const auto* const files = static_cast<const KThirdCloudFileTableModel*>(sourceModel());
    const KCloudFileItemInfo& item = files->item(files->index(row, 0, parent));
    // "*.*" is handled separately, because as a wildcard it would reject names without a dot, such
    // as "README".
    return item.isFolder() || m_patterns.isEmpty() || m_patterns.contains("*.*") ||
           QDir::match(m_patterns, item.name);
}

#include "moc_KThirdCloudFileTableModel.cpp"
