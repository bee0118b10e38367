#pragma once

#include "platform/Export.h"

#include <QHash>
#include <QMap>
#include <QString>
#include <QStringList>
#include <QVector>

// The programs of the suite, by the files that their dialogs offer.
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

// One line in the type box of a file dialog, with its wildcards.
struct KFilterItem
{
    QString description;
    QString pattern;
};

// The file types of the suite: whose they are, how dialogs offer them, and what kind of icon they have.
// Suffixes are given without a dot; letter case doesn't matter. There is one for the process, which takes the
// product's switches and the language when it is first asked for. For the GUI thread only.
class CORVANE_EXPORT KFileFilter
{
public:
    // The icons that files can have, by what they stand for.
    enum FileTypeGroup {
        GroupOther = -1,
        GroupFormat = 0,
        GroupOnline = 1,
        GroupFolder = 2,
    };

    static KFileFilter* instance();

    // "description|pattern|" for every filter of the program; empty when it has none.
    QString getFileFilter(KFileFilterType type) const;
    // The descriptions of all programs' filters.
    QStringList getAllFileFilter() const;

    // The first program that has the suffix, else FilterNone.
    KFileFilterType getFileFilterType(const QString& suffix) const;
    bool isSupportExt(const QString& suffix) const;
    // FilterAll stands for the writer, presentations, spreadsheets and PDF.
    bool isSupportExt(KFileFilterType type, const QString& suffix) const;
    bool isOdfExt(const QString& suffix) const;

    // The kind of a file, by which KDrawHelper::loadFileIconByType finds its icon; empty for an unknown one.
    QString getAppTypeFromExt(const QString& suffix) const;
    // All kinds that have icons.
    QStringList getSupportedAppTypeList() const;
    bool isSupportedAppType(const QString& kind) const;

    // The suffixes or kinds that each icon stands for.
    QMap<QString, QStringList> getFileTypeIconExtMap(FileTypeGroup group) const;
    // The kind counts only without a suffix.
    bool hasFileTypeIcon(const QString& suffix, const QString& kind, bool online) const;

private:
    KFileFilter();
    ~KFileFilter() = default;
    Q_DISABLE_COPY(KFileFilter)

    void init();

    QHash<KFileFilterType, QVector<KFilterItem>> m_filterItems;
    // The programs of each suffix, as bits.
    QHash<QString, unsigned> m_programs;
};
