/*
 * Turns an icon's list of names into pairs of file path and icon mode. findPaths() asks the
 * packages first and looks in the search folders only if no package has a file. In shared folders,
 * a name also stands for variants by dimension, pixel size and state, which
 * retrieveDimensionSharedRes() and retrieveSharedRes() collect. The searches also set m_type,
 * which then limits the search folders to files of that type.
 */
#include "ui/icons/KIconEngine.h"

#include "platform/krt/PerfSpan.h"
#include "ui/icons/IconFolders.h"

namespace {

using Suffix = QPair<QString, KIconEngine::IconMixedMode>;

const QStringList& pixelSizeSuffixes()
{
    static const QStringList suffixes = {"", "_16", "_24", "_32", "_48", "_12", "_8", "_100"};
    return suffixes;
}

const QVector<Suffix>& plainStateSuffixes()
{
    static const QVector<Suffix> suffixes = {{"", KIconEngine::NormalOff},
                                             {"_click", KIconEngine::SelectedOff},
                                             {"_disable", KIconEngine::DisabledOff},
                                             {"_hover", KIconEngine::ActiveOff}};
    return suffixes;
}

// Returns the suffixes of checkable icons, which are recognised by "_unselected".
const QVector<Suffix>& checkableStateSuffixes()
{
    static const QVector<Suffix> suffixes = {{"_selected", KIconEngine::NormalOn},
                                             {"_selected_click", KIconEngine::SelectedOn},
                                             {"_selected_disable", KIconEngine::DisabledOn},
                                             {"_selected_hover", KIconEngine::ActiveOn},
                                             {"_unselected_click", KIconEngine::SelectedOff},
                                             {"_unselected_disable", KIconEngine::DisabledOff},
                                             {"_unselected_hover", KIconEngine::ActiveOff}};
    return suffixes;
}

IconType typeOf(const QString& extension)
{
    if (extension == "svg")
        return IconTypeSvg;
    return extension == "png" ? IconTypePng : IconTypeNone;
}

// Returns the folder for the search path "res", to which programs can add their own folders.
QString searchable(const QString& folder)
{
    return folder.startsWith(':') ? "res" + folder : folder;
}

// Returns whether another folder replaces the library's own icon for that mode.
bool isHidden(const QString& dir, const KIconEngine::IconFiles& files, KIconEngine::IconMixedMode mode)
{
    // Applies only to the shipped folder, and only to modes for which a file was already found.
    // The folder's other modes are still used.
    return dir == IconFolders::Shipped &&
           std::any_of(files.begin(), files.end(), [mode](const auto& file) { return file.second == mode; });
}

// Returns whether the file exists. The name can refer to a subfolder, but not outside the folder.
bool holds(const QString& folder, const QString& fileName)
{
    // Compares whole parts of the path, so "a..b" is allowed but "../a" is not.
    return !fileName.split('/').contains("..") && !IconFolders::resolved(folder + '/' + fileName).isEmpty();
}

} // namespace

void KIconEngine::findPaths(const QString& names, IconFiles& files)
{
    const krt::PerfMethodSpan span("KIconEngine::findPaths");
    if (names.isEmpty())
        return;
    // The position of a name selects its mode. Empty parts are kept, so in "a;;c" the name "c"
    // still gets ModesOfNames[2].
    const QStringList list = names.split(';');
    if (tryFindSubPackagePaths(list, files))
        return;
    findInSearchDirs(list, files);
    // Repeats a search without results only if forgetResources() returns true, so there are at
    // most two passes.
    if (files.isEmpty() && IconFolders::forgetResources())
        findInSearchDirs(list, files);
}

// The first file that is found determines the type of all.
void KIconEngine::findInSearchDirs(const QStringList& names, IconFiles& files)
{
    const int nameCount = qMin(names.size(), int(std::size(ModesOfNames)));
    for (const auto& [dir, extension] : qAsConst(m_searchDirs)) {
        const bool isShared = dir.startsWith(":/shared");
        const QString folder = searchable(dir);
        const IconType type = typeOf(extension);
        for (int i = 0; i < nameCount; ++i) {
            const QString& name = names[i];
            // The type is checked for each name, because an earlier name in the same folder may
            // have set it.
            if (name.isEmpty() || (m_type != IconTypeNone && m_type != type) ||
                isHidden(dir, files, ModesOfNames[i]))
                continue;
            const int found = files.size();
            // retrieveDimensionSharedRes() clears the list, so it must not run once files were
            // found.
            const bool searchLooks = isShared && files.isEmpty();
            if (searchLooks)
                retrieveDimensionSharedRes(name, folder, extension, m_dimension, files);
            // In a shared folder, the exact name is the fallback if no variant was found.
            if ((!searchLooks || files.isEmpty()) && holds(folder, name + '.' + extension))
                files.append({folder + '/' + name + '.' + extension, ModesOfNames[i]});
            if (files.size() > found && m_type == IconTypeNone)
                m_type = type;
        }
    }
}

// Searches the packages, whose icons are SVG resources below the package's name.
bool KIconEngine::tryFindSubPackagePaths(const QStringList& names, IconFiles& files)
{
    const int nameCount = qMin(names.size(), int(std::size(ModesOfNames)));
    for (auto package = m_subPackageDirs.cbegin(); package != m_subPackageDirs.cend(); ++package) {
        for (QString dir : *package) {
            if (dir.isEmpty())
                continue;
            // Both ":/icons" and "icons" become "/icons", so that package "p" and name "a" give
            // "res:p/icons/a.svg".
            if (dir.size() > 1 && dir.startsWith(':'))
                dir.remove(0, 1);
            if (!dir.startsWith('/'))
                dir.prepend('/');
            for (int i = 0; i < nameCount; ++i) {
                const QString path = "res:" + package.key() + dir + '/' + names[i] + ".svg";
                // Accepts only compiled-in resources, because "res" can also lead to folders on
                // disk. A file that isn't found fails the same test.
                if (names[i].isEmpty() || !IconFolders::resolved(path).startsWith(':'))
                    continue;
                m_type = IconTypeSvg;
                // KIconLoader::removeSubPackageDirs() compares this name to find the icons that it
                // must drop from the pool.
                m_relatedSubPackage = package.key();
                files.append({path, ModesOfNames[i]});
            }
        }
    }
    return !files.isEmpty();
}

void KIconEngine::retrieveDimensionSharedRes(const QString& name, const QString& folder,
                                             const QString& extension, DimensionType dimension,
                                             IconFiles& files)
{
    static const QStringList dimensionSuffixes = {"_s", "_m", "_l"};
    files.clear();
    // The dimension is the index of its suffix. value() returns an empty string for an index
    // outside the list, so the name is then tried unchanged.
    retrieveSharedRes(name + dimensionSuffixes.value(dimension), folder, extension, files);
    if (!files.isEmpty() || dimension != DimensionNone)
        return;
    // Without a given dimension, the files of all three are collected together.
    for (const QString& suffix : dimensionSuffixes)
        retrieveSharedRes(name + suffix, folder, extension, files);
}

void KIconEngine::retrieveSharedRes(const QString& name, const QString& folder, const QString& extension,
                                    IconFiles& files)
{
    // One listing serves all combinations of size and state, up to 64 file names for a checkable
    // icon.
    const QStringList fileNames = IconFolders::fileNames(folder, name);
    if (fileNames.isEmpty())
        return;
    const auto addSizes = [&](const QString& stateSuffix, IconMixedMode mode) {
        const int before = files.size();
        for (const QString& size : pixelSizeSuffixes()) {
            // The size precedes the state, as in "ok_16_hover.png".
            const QString fileName = name + size + stateSuffix + '.' + extension;
            if (fileNames.contains(fileName))
                files.append({folder + '/' + fileName, mode});
        }
        return files.size() > before;
    };

    // These files are both a result and the test that selects the table of the other states.
    const bool isCheckable = addSizes("_unselected", NormalOff);
    for (const auto& [suffix, mode] : isCheckable ? checkableStateSuffixes() : plainStateSuffixes()) {
        // A plain icon needs a file without a state suffix, in at least one size. Otherwise its
        // click, disable and hover files are ignored.
        if (!addSizes(suffix, mode) && suffix.isEmpty())
            return;
    }
}
