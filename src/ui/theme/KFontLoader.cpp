#include "ui/theme/KFontLoader.h"

#include "platform/krt/PerfSpan.h"

#include <QDir>
#include <QFileInfo>
#include <QFontDatabase>

#include <pugixml.hpp>

KFontLoader::KFontLoader(QObject* parent)
    : QObject(parent)
{}

KFontLoader::~KFontLoader() = default;

void KFontLoader::setupXml(const pugi::xml_node& font)
{
    const QString customPath = QString::fromUtf8(font.attribute("custompath").value());
    if (!customPath.isEmpty())
        m_customPath = customPath;
    const QString path = QString::fromUtf8(font.attribute("path").value());
    if (!path.isEmpty())
        m_path = path;

    bool isNumber = false;
    const int pointSize = QString::fromUtf8(font.attribute("pointSize").value()).toInt(&isNumber);
    if (isNumber && pointSize > 0)
        m_font.setPointSize(pointSize);
}

void KFontLoader::setup()
{
    const krt::PerfMethodSpan span("KFontLoader::setup");
    m_font = m_defaultFont;
    const int id = registerFontFile();
    if (id == -1)
        return;
    const QStringList families = QFontDatabase::applicationFontFamilies(id);
    if (!families.isEmpty())
        m_font.setFamily(families.first());
    if (m_fontId != -1)
        QFontDatabase::removeApplicationFont(m_fontId);
    m_fontId = id;
}

int KFontLoader::registerFontFile() const
{
    if (!m_skinPath.isEmpty() && !m_customPath.isEmpty()) {
        const QString customFile = QDir(m_skinPath).absoluteFilePath(m_customPath);
        const int id = QFileInfo::exists(customFile) ? QFontDatabase::addApplicationFont(customFile) : -1;
        if (id != -1)
            return id;
    }
    return m_path.isEmpty() ? -1 : QFontDatabase::addApplicationFont(m_path);
}

void KFontLoader::reset()
{
    if (m_fontId != -1)
        QFontDatabase::removeApplicationFont(m_fontId);
    m_fontId = -1;
    m_path.clear();
    m_customPath.clear();
    m_font = m_defaultFont;
}

QFont KFontLoader::font() const
{
    return m_font;
}

void KFontLoader::setDefaultFont(const QFont& font)
{
    m_defaultFont = font;
}

void KFontLoader::setSkinPath(const QString& folder)
{
    m_skinPath = folder;
}

#include "moc_KFontLoader.cpp"
