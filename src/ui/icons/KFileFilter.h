#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QMap>
#include <QString>
#include <QStringList>
#include <QVector>

// The programs of the suite, whose file types a dialog can show.
enum KFileFilterType {
    FilterAll = 0,
    FilterWriter = 1,
    FilterPresentation = 2,
    FilterSpreadsheet = 3,
    FilterPdf = 4,
    FilterOfd = 5,
    FilterFlow = 6,
    FilterMind = 7,
    FilterNone = 8,
};

// An entry of a file dialog's type list with its wildcards.
struct KFilterItem
{
    QString description;
    QString pattern;
};

// The file types of the suite: their programs, their filters in dialogs, and their icons. Suffixes have no
// dot, and their case is ignored. The first call creates the only instance and reads the product's switches
// and the language. GUI thread only.
class CORVANE_EXPORT KFileFilter
{
public:
    // Groups of file icons.
    enum FileTypeGroup {
        GroupOther = -1,
        GroupFormat = 0,
        GroupOnline = 1,
        GroupFolder = 2,
    };

    static KFileFilter* instance();

    // Returns "description|pattern|" for each filter of the program, or an empty string if it has none.
    QString getFileFilter(KFileFilterType type) const;
    // Returns the descriptions of all programs' filters.
    QStringList getAllFileFilter() const;

    // Returns the first program that supports the suffix, or FilterNone.
    KFileFilterType getFileFilterType(const QString& suffix) const;
    bool isSupportExt(const QString& suffix) const;
    // Returns whether the program supports the suffix. FilterAll stands for the writer, presentations,
    // spreadsheets and PDF.
    bool isSupportExt(KFileFilterType type, const QString& suffix) const;
    bool isOdfExt(const QString& suffix) const;

    // Returns the type of a file for KDrawHelper::loadFileIconByType(), or an empty string if the suffix is
    // unknown.
    QString getAppTypeFromExt(const QString& suffix) const;
    // Returns all types that have icons.
    QStringList getSupportedAppTypeList() const;
    bool isSupportedAppType(const QString& kind) const;

    // Returns the suffixes or types that each icon stands for, keyed by icon name.
    QMap<QString, QStringList> getFileTypeIconExtMap(FileTypeGroup group) const;
    // Returns whether there is an icon for the suffix or, if it is empty, for the type.
    bool hasFileTypeIcon(const QString& suffix, const QString& kind, bool online) const;

private:
    Q_DECL_HIDDEN KFileFilter(); // KDE has a class of this name
    ~KFileFilter() = default;
    Q_DISABLE_COPY(KFileFilter)

    void init();

    QHash<KFileFilterType, QVector<KFilterItem>> m_filterItems;
    QHash<QString, unsigned> m_programs; // programs as bits, keyed by suffix
};
