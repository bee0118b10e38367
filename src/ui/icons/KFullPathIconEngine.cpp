/*
 * Builds an icon from a string of file paths. In it, ';' separates looks, which get their mode and
 * state from ModesOfNames by position, and '|' separates the files of one look. Memory paths are
 * split at '|' only and all count as NormalOff.
 */
#include "ui/icons/KFullPathIconEngine.h"

#include "ui/icons/KMemoryFileEngineHandler.h"

#include <QFileInfo>

KFullPathIconEngine::KFullPathIconEngine(const QString& paths)
    : KIconEngine(paths)
{}

QIconEngine* KFullPathIconEngine::clone() const
{
    return new KFullPathIconEngine(iconName());
}

void KFullPathIconEngine::loadIcon()
{
    IconFiles files;
    findFiles(iconName(), files);
    addFiles(files);
}

void KFullPathIconEngine::findFiles(const QString& paths, IconFiles& files)
{
    if (KMemoryFileEngineHandler::isMemoryPath(paths)) {
        setType(IconTypeSvg);
        for (const QString& path : paths.split('|'))
            files.append({path, NormalOff});
        return;
    }

    static const QHash<QString, IconType> types = {{"svg", IconTypeSvg}, {"png", IconTypePng}};
    const QStringList looks = paths.split(';');
    // An empty part keeps its position: in "a.svg;;b.svg", the second file gets ModesOfNames[2].
    // Parts beyond the end of ModesOfNames are ignored.
    for (int i = 0; i < qMin(looks.size(), int(std::size(ModesOfNames))); ++i) {
        for (const QString& path : looks[i].split('|')) {
            const QFileInfo file(path);
            const IconType fileType = types.value(file.suffix(), IconTypeNone);
            // Once the type is SVG or PNG, files of another type are skipped, so that one icon
            // doesn't mix them.
            if (!file.exists() || (type() != IconTypeNone && type() != fileType))
                continue;
            setType(fileType);
            files.append({file.absoluteFilePath(), ModesOfNames[i]});
        }
    }
}
