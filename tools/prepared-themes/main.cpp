// Prepares the themes of the shipped skins while the library is built, so that programs needn't parse them:
//     prepare-themes folder/2018white-vek ...
// creates the theme that an application with the name vek uses with the skin 2018white.

#include "platform/krt/dirs.h"
#include "ui/theme/KThemeLoader.h"
#include "ui/theme/NuvoSkin.h"

#include <QFile>
#include <QFileInfo>
#include <QGuiApplication>

#include <cstdio>

namespace {

NuvoSkinInfo findSkin(const NuvoSkin& skin, const QString& name)
{
    NuvoSkinInfo info;
    if (!skin.tryBuildSkin(name, krt::dirs::resources("skins/" + name), info))
        qFatal("There is no skin %s for %s", qPrintable(name), qPrintable(skin.diviveInfo().appName));
    return info;
}

// If a theme can't be prepared, writes an empty file. Programs then read the theme's own files.
void prepare(const QString& application, const QString& skinName, const QString& path)
{
    QFile file(path);
    file.remove();
    NuvoSkin skin;
    NuvrDiviveInfo suite;
    suite.appName = application;
    skin.setDiviveInfo(suite);
    skin.setDefaultBaseSkinInfo(findSkin(skin, "2018white"));
    skin.setupThemeXml(findSkin(skin, skinName));
    QString error;
    if (dynamic_cast<const KThemeLoader&>(*skin.getTheme()).savePrepared(path, error))
        return;
    std::fprintf(stderr, "%s starts slower: %s\n", qPrintable(application), qPrintable(error));
    file.open(QIODevice::WriteOnly);
}

} // namespace

int main(int argc, char** argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    const QStringList arguments = QCoreApplication::arguments();
    for (const QString& path : arguments.mid(1)) {
        const QString name = QFileInfo(path).fileName();
        const int dash = name.lastIndexOf('-');
        prepare(name.mid(dash + 1), name.left(dash), path);
    }
}
