#include "filedialog/TypedNames.h"

#include "core/FileTypes.h"

#include <QDir>

namespace {

QString wholePath(const QString& name, const QString& folder)
{
    if (name == "~" || name.startsWith("~/"))
        return QDir::cleanPath(QDir::homePath() + name.mid(1));
    return QDir::cleanPath(QDir(folder).absoluteFilePath(name));
}

bool isPattern(const QString& text)
{
    return !text.contains('/') && (text.contains('*') || text.contains('?'));
}

} // namespace

TypedNames TypedNames::read(const QString& text, const QString& folder)
{
    TypedNames names;
    const QString typed = text.trimmed();
    if (typed.isEmpty())
        return names;
    // Here names can have any of these characters.
    const QString asItStands = wholePath(typed, folder);
    const bool exists = QFileInfo::exists(asItStands);
    if (!exists && isPattern(typed)) {
        names.pattern = typed;
    } else if (exists || !typed.startsWith('"')) {
        names.paths.append(asItStands);
    } else {
        names.isQuoted = true;
        const QStringList parts = typed.split('"');
        for (int part = 1; part < parts.size(); part += 2) {
            if (!parts[part].isEmpty())
                names.paths.append(wholePath(parts[part], folder));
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
    if (suffix.isEmpty())
        return false;
    if (corvane::findFileType(suffix))
        return true;
    for (int index = 1; index <= filters.count('|') / 2 + 1; ++index) {
        if (patternsOf(filters, index).contains("*." + suffix, Qt::CaseInsensitive))
            return true;
    }
    return false;
}

QString withExtension(const QString& name, const QString& filters, int filterIndex,
                      const QString& defaultExtension)
{
    if (hasKnownExtension(name, filters))
        return name;
    const QStringList patterns = patternsOf(filters, filterIndex);
    QString extension = defaultExtension;
    if (!patterns.isEmpty() && !patterns.contains("*." + extension, Qt::CaseInsensitive)) {
        const QString first = patterns.first().section('.', -1);
        if (!first.contains('*') && !first.contains('?'))
            extension = first;
    }
    return extension.isEmpty() ? name : name + '.' + extension;
}
