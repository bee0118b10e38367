#include "ui/theme/KIconSearchPathParser.h"

#include "platform/krt/PerfSpan.h"
#include "platform/krt/dirs.h"

#include <QDir>
#include <QFileInfo>

#include <pugixml.hpp>

namespace {
// Marks a folder that is also in the installation's resources, under its name without the mark.
const QLatin1String ResourcesMark("-rorizir");
} // namespace

KIconSearchPathParser::KIconSearchPathParser(QObject* parent)
    : QObject(parent)
{}

KIconSearchPathParser::~KIconSearchPathParser() = default;

void KIconSearchPathParser::setupXml(const pugi::xml_node& firstIcon)
{
    const krt::PerfMethodSpan span("KIconSearchPathParser::setupXml");
    for (pugi::xml_node icon = firstIcon; icon; icon = icon.next_sibling("icon")) {
        const QString type = QString::fromUtf8(icon.attribute("type").value());
        for (const pugi::xml_node path : icon.children("path")) {
            readPath(QString::fromUtf8(path.attribute("custompath").value()),
                     QString::fromUtf8(path.attribute("path").value()),
                     type.isEmpty() ? QStringLiteral("png") : type);
        }
    }
}

void KIconSearchPathParser::readPath(const QString& customPath, const QString& path, const QString& type)
{
    if (!customPath.isEmpty()) {
        if (m_skinPath.isEmpty())
            return;
        const QString folder = QDir(m_skinPath).absoluteFilePath(customPath);
        if (QFileInfo::exists(folder)) {
            addDir(folder, type);
            return;
        }
    }
    if (path.isEmpty())
        return;
    if (m_skinPath.isEmpty()) {
        addDir(path, type);
        return;
    }
    if (path.contains(ResourcesMark))
        addDir(QDir(krt::dirs::resources()).absoluteFilePath(QString(path).remove(ResourcesMark)), type);
    addDir(QDir().absoluteFilePath(path), type);
}

void KIconSearchPathParser::addDir(const QString& folder, const QString& type)
{
    const IconDir dir(folder, type);
    if (!folder.isEmpty() && !m_iconSearchDirs.contains(dir))
        m_iconSearchDirs.append(dir);
}

void KIconSearchPathParser::reset()
{
    m_iconSearchDirs.clear();
}

void KIconSearchPathParser::setSkinPath(const QString& folder)
{
    m_skinPath = folder;
}

QList<KIconSearchPathParser::IconDir> KIconSearchPathParser::iconSearchDirs() const
{
    return m_iconSearchDirs;
}

QMultiHash<QString, KIconSearchPathParser::IconDir> KIconSearchPathParser::relativeDirs() const
{
    return m_relativeDirs;
}

#include "moc_KIconSearchPathParser.cpp"
