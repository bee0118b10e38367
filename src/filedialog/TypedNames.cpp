#include "filedialog/TypedNames.h"

#include "platform/FileTypes.h"

#include <QDir>
#include <QMimeDatabase>
#include <QRegularExpression>
#include <QUrl>

#include <filesystem>

namespace {

bool isList(const QString& text)
{
    static const QRegularExpression quotedNames("^(\"[^\"]*\"\\s*)+$");
    return quotedNames.match(text).hasMatch();
}

bool isPattern(const QString& text, bool isSaving)
{
    if (text.contains('/'))
        return false;
    return isSaving ? text.startsWith('*') : text.contains('*') || text.contains('?');
}

bool takesAll(const QStringList& patterns)
{
    return patterns.contains("*.*") || patterns.contains("*");
}

bool matches(const QString& suffix, const QStringList& patterns)
{
    return !suffix.isEmpty() && patterns.contains("*." + suffix, Qt::CaseInsensitive);
}

QStringList allPatterns(const QString& filters)
{
    QStringList patterns;
    for (int index = 1; index <= filters.count('|') / 2 + 1; ++index)
        patterns += patternsOf(filters, index);
    return patterns;
}

bool isOffered(const QString& suffix, const QString& filters)
{
    return matches(suffix, allPatterns(filters));
}

// Returns whether the name needs no default extension if its type includes every file. It then exists, or has
// an extension that the system knows. A single capital letter is an initial, as in "Invoice S.A".
bool isWhole(const QString& name, const QString& suffix)
{
    if (QDir::isAbsolutePath(name) && QFileInfo(name).isFile())
        return true;
    const bool isInitial = suffix.size() == 1 && suffix.front().isUpper();
    return !suffix.isEmpty() && !isInitial && QMimeDatabase().suffixForFileName("a." + suffix) == suffix;
}

} // namespace

QString pathOfName(const QString& name, const QString& folder)
{
    if (name == "~" || name.startsWith("~/"))
        return QDir::cleanPath(QDir::homePath() + name.mid(1));
    // Dropped and pasted files are addresses.
    if (name.startsWith("file:/", Qt::CaseInsensitive) && QUrl(name).isLocalFile())
        return QDir::cleanPath(QUrl(name).toLocalFile());
    // Without a folder, a relative name must not lead to the process's current folder.
    return QDir::cleanPath(folder.isEmpty() ? name : QDir(folder).absoluteFilePath(name));
}

// Only the file system knows: some count bytes, others letters.
bool isNameTooLong(const QString& path)
{
    std::error_code problem;
    static_cast<void>(std::filesystem::symlink_status(QFile::encodeName(path).toStdString(), problem));
    return problem == std::errc::filename_too_long;
}

TypedNames TypedNames::read(const QString& text, const QString& folder, bool isSaving)
{
    TypedNames names;
    const QString typed = text.trimmed();
    if (typed.isEmpty())
        return names;
    // A file's own name can contain quotation marks, asterisks and spaces.
    for (const QString& name : {text, typed}) {
        const QString path = pathOfName(name, folder);
        if (QDir::isAbsolutePath(path) && QFileInfo::exists(path)) {
            names.paths.append(path);
            return names;
        }
    }
    if (isPattern(typed, isSaving)) {
        names.pattern = typed;
    } else if (!isList(typed)) {
        names.paths.append(pathOfName(typed, folder));
    } else {
        names.isQuoted = true;
        const QStringList parts = typed.split('"');
        for (int part = 1; part < parts.size(); part += 2) {
            if (!parts[part].isEmpty())
                names.paths.append(pathOfName(parts[part], folder));
        }
    }
    return names;
}

QStringList patternsOf(const QString& filters, int filterIndex)
{
    QStringList patterns = filters.split('|').value(2 * filterIndex - 1).split(';', Qt::SkipEmptyParts);
    for (QString& pattern : patterns)
        pattern = pattern.trimmed();
    return patterns;
}

bool hasKnownExtension(const QString& name, const QString& filters)
{
    const QString suffix = QFileInfo(name).suffix();
    return !suffix.isEmpty() && (corvane::findFileType(suffix) || isOffered(suffix, filters));
}

bool applySelectedFilterExtension(QString& name, int filterIndex, const QString& filters)
{
    const QStringList patterns = patternsOf(filters, filterIndex);
    if (name.isEmpty() || name.contains('"') || patterns.isEmpty() || takesAll(patterns))
        return false;
    const QString suffix = QFileInfo(name).suffix();
    if (matches(suffix, patterns))
        return false;
    // If a filter includes every file, it also offers the other types that the suite knows.
    const bool isReplaced =
        isOffered(suffix, filters) || (takesAll(allPatterns(filters)) && corvane::findFileType(suffix));
    if (isReplaced || name.endsWith('.'))
        name.truncate(name.lastIndexOf('.'));
    name += '.' + patterns.first().section('.', -1);
    return true;
}

QString proposedName(const QString& name, const QString& filters, int filterIndex)
{
    QString fitted = name;
    if (!hasKnownExtension(name, filters) || !applySelectedFilterExtension(fitted, filterIndex, filters))
        return name;
    return name.left(name.lastIndexOf('.') + 1) + fitted.section('.', -1);
}

QString withExtension(const QString& name, const QString& filters, int filterIndex,
                      const QString& defaultExtension)
{
    const QStringList patterns = patternsOf(filters, filterIndex);
    const QString suffix = QFileInfo(name).suffix();
    QString fitted = name;
    if (isOffered(suffix, filters)) {
        applySelectedFilterExtension(fitted, filterIndex, filters);
        return fitted;
    }
    const bool isAll = patterns.isEmpty() || takesAll(patterns);
    if (hasKnownExtension(name, filters) || (isAll && isWhole(name, suffix)))
        return name;
    if (!defaultExtension.isEmpty() && (isAll || matches(defaultExtension, patterns)))
        return name + (name.endsWith('.') ? "" : ".") + defaultExtension;
    applySelectedFilterExtension(fitted, filterIndex, filters);
    return fitted;
}

int filterOfName(const QString& name, const QString& filters, int chosen)
{
    const QString suffix = QFileInfo(name).suffix();
    if (matches(suffix, patternsOf(filters, chosen)))
        return chosen;
    for (int index = 1; index <= filters.count('|') / 2 + 1; ++index) {
        if (matches(suffix, patternsOf(filters, index)))
            return index;
    }
    return chosen;
}

QStringList offeredSuffixes(const QString& filters)
{
    const QStringList patterns = allPatterns(filters);
    QStringList suffixes;
    if (takesAll(patterns))
        return suffixes;
    for (const QString& pattern : patterns)
        suffixes.append(pattern.section('.', -1).toLower());
    return suffixes;
}
