#include "plugins/instance/AttributeFile.h"

#include "platform/WholeFile.h"
#include "platform/XmlText.h"
#include "platform/krt/KDES.h"
#include "platform/krt/kcmc.h"
#include "plugins/instance/AttributeFields.h"
#include "plugins/lists/PluginListFile.h"

#include <QDateTime>
#include <QDir>
#include <QTemporaryFile>
#include <QUrl>

#include <pugixml.hpp>

#include <algorithm>
#include <limits>
#include <sstream>
#include <string_view>
#include <unordered_map>

namespace {

constexpr char TimeFormat[] = "yyyy-MM-dd hh:mm:ss";

// Returns the key for records, or an empty string if they aren't encrypted. It only prevents casual changes,
// because it ships with the product.
QString cipherKey()
{
    return krt::kcmc::value("PluginRecordCipher", "Key");
}

QString fileIn(const QString& folder)
{
    return folder + '/' + AttributeFileName;
}

bool isSame(const QString& name, const char* other)
{
    return name.compare(QLatin1String(other), Qt::CaseInsensitive) == 0;
}

// What the installation of a copy may have changed in its folder.
struct Installation
{
    explicit Installation(const Attribute& attribute)
        : package(packageFileName(attribute))
    {
        // Files may be up to two seconds newer than the record.
        const QDateTime time = installationTime(attribute);
        if (time.isValid())
            latest = time.toMSecsSinceEpoch() + 2000;
    }

    bool hasWritten(const QFileInfo& entry) const
    {
        return entry.lastModified().toMSecsSinceEpoch() <= latest;
    }
    // Returns whether the entry belongs to another installation, which can be in progress while the copy is
    // in use. The names of unfinished files begin with "." and end with ".new" and a number.
    bool isIgnored(const QString& name) const
    {
        const auto isOf = [&name](const QString& file) {
            return name.compare(file, Qt::CaseInsensitive) == 0 ||
                   name.startsWith(QString(".%1.new").arg(file), Qt::CaseInsensitive);
        };
        return name == UnpackingFolderName || name == NextCopyFolderName || isOf(package) ||
               isOf(AttributeFileName);
    }

    const QString package;
    qint64 latest = std::numeric_limits<qint64>::min(); // the latest time at which files were written
};

QFileInfoList entriesOf(const QString& folder, QDir::Filters kinds)
{
    return QDir(folder).entryInfoList(kinds | QDir::NoDotAndDotDot | QDir::Hidden | QDir::System);
}

bool areFoldersUntouched(const QFileInfo& folder, const Installation& installation)
{
    if (!folder.isDir() || !installation.hasWritten(folder))
        return false;
    const QFileInfoList folders = entriesOf(folder.filePath(), QDir::Dirs);
    return std::all_of(folders.begin(), folders.end(), [&installation](const QFileInfo& next) {
        return !next.isSymLink() && areFoldersUntouched(next, installation);
    });
}

// Returns the first entry that has changed, or an empty string. Copies are unpacked without links, so a link
// is a change.
QString changedEntry(const QFileInfo& entry, const Installation& installation)
{
    if (!entry.exists() || entry.isSymLink() || (!entry.isDir() && !installation.hasWritten(entry)))
        return entry.filePath();
    if (!entry.isDir())
        return QString();
    for (const QFileInfo& next : entriesOf(entry.filePath(), QDir::AllEntries)) {
        if (installation.isIgnored(next.fileName()))
            continue;
        const QString changed = changedEntry(next, installation);
        if (!changed.isEmpty())
            return changed;
    }
    return QString();
}

QString changedEntry(const QString& folder, const QStringList& files, const Installation& installation)
{
    if (!QFileInfo(folder).isDir())
        return folder;
    if (files.size() == 1 && isSame(files.first(), "<none>"))
        return QString();
    const QStringList names = files.isEmpty() || files == QStringList("*.*") ? QStringList("") : files;
    for (const QString& name : names) {
        // The folder itself can be a link to another disk.
        const QString path = name.isEmpty() ? QFileInfo(folder).canonicalFilePath() : folder + '/' + name;
        const QString changed = changedEntry(QFileInfo(path), installation);
        if (!changed.isEmpty())
            return changed;
    }
    return QString();
}

} // namespace

QString resolveDynamicUrl(const QString& url, const QString& name, const QString& version,
                          const QString& diffVersion)
{
    return QString(url)
        .replace(QLatin1String("$plugin_diffversion$"), diffVersion)
        .replace(QLatin1String("$plugin_name$"), name)
        .replace(QLatin1String("$plugin_version$"), version);
}

void parsePluginAttrElement(const pugi::xml_node& element, Attribute& attribute)
{
    for (QString Attribute::*text :
         {&Attribute::name, &Attribute::version, &Attribute::type, &Attribute::mode, &Attribute::host})
        attribute.*text = QString();
    // The offset must be from the same element as the time.
    if (element.attribute("time"))
        attribute.utc_offset = QString();
    // Elements have only a few of all fields, so the element's attributes are searched instead of the fields.
    static const auto texts = [] {
        std::unordered_map<std::string_view, QString Attribute::*> texts;
        for (const AttributeField& field : AttributeFields) {
            if (field.sources & InElement)
                texts[field.name] = field.text;
        }
        return texts;
    }();
    for (const pugi::xml_attribute value : element.attributes()) {
        const auto text = texts.find(value.name());
        if (text != texts.end())
            attribute.*text->second = QString::fromUtf8(value.value()).trimmed();
    }
    if (const pugi::xml_attribute params = element.attribute("params")) {
        const QByteArray text = QByteArray::fromBase64(params.value());
        attribute.params = QString::fromUtf8(text.constData()); // up to the first zero byte
    }
    attribute.url = resolveDynamicUrl(attribute.url, attribute.name, attribute.version, QString());
    if (attribute.mode.isEmpty())
        attribute.mode = "manual";

    for (const pugi::xml_node content : element.children("content")) {
        for (const pugi::xml_node file : content.children("file")) {
            if (file.attribute("path"))
                attribute.files << platform::xml::attribute(file, "path");
        }
    }
}

void parsePluginAttrElement(const QByteArray& text, Attribute& attribute)
{
    pugi::xml_document document;
    if (platform::xml::read(text, document))
        parsePluginAttrElement(document.document_element(), attribute);
}

QString packageFileName(const Attribute& attribute)
{
    return "download." + QFileInfo(QUrl(attribute.url).path()).suffix();
}

bool readAttrPlgFile(const QString& folder, Attribute& attribute)
{
    pugi::xml_document document;
    if (!pluginlist::readXml(fileIn(folder), cipherKey(), document))
        return false;
    parsePluginAttrElement(document.document_element(), attribute);
    return true;
}

bool writeAttrPlgFile(const QString& folder, const Attribute& attribute, const QString& diffVersion)
{
    pugi::xml_document document;
    pugi::xml_node declaration = document.append_child(pugi::node_declaration);
    declaration.append_attribute("version") = "1.0";
    declaration.append_attribute("encoding") = "UTF-8";
    pugi::xml_node plugin = document.append_child("plugin");

    const auto set = [&plugin](const char* name, const QString& text) {
        if (!text.isEmpty())
            plugin.append_attribute(name) = text.toUtf8().constData();
    };
    for (const AttributeField& field : AttributeFields) {
        if (field.sources & InRecord)
            set(field.name, attribute.*field.text);
    }
    // A network drive has a clock of its own, which sets the times of the copy's files.
    QTemporaryFile newest(folder + "/.time-XXXXXX");
    newest.open();
    const QDateTime now = std::max(QDateTime::currentDateTime(), QFileInfo(newest).lastModified());
    set("time", QLocale::c().toString(now, TimeFormat));
    set("utc_offset", QString::number(now.offsetFromUtc()));
    set("params", QString::fromLatin1(attribute.params.toUtf8().toBase64()));
    set("diffversion", diffVersion);

    if (!attribute.files.isEmpty()) {
        pugi::xml_node content = plugin.append_child("content");
        for (const QString& path : attribute.files)
            content.append_child("file").append_attribute("path") = path.toUtf8().constData();
    }
    std::ostringstream text;
    document.save(text, " ");
    QByteArray data = QByteArray::fromStdString(text.str());
    return (cipherKey().isEmpty() || krt::KDES::encrypt(cipherKey(), data)) &&
           platform::writeWholeFile(fileIn(folder), data);
}

QDateTime installationTime(const Attribute& attribute)
{
    QDateTime time = QDateTime::fromString(attribute.time, TimeFormat);
    bool hasOffset = false;
    const int offset = attribute.utc_offset.toInt(&hasOffset);
    if (time.isValid() && hasOffset)
        time.setOffsetFromUtc(offset);
    return time;
}

QStringList checkedFiles(const Attribute& attribute)
{
    // files is a list because the names of a package's files can contain a semicolon.
    return attribute.check_filelist.isEmpty() ? attribute.files : attribute.check_filelist.split(';');
}

bool checkAttrTime(const QString& folder, const Attribute& attribute, const QStringList& files,
                   QStringList* changed)
{
    const Installation installation(attribute);
    if (files.isEmpty() && areFoldersUntouched(QFileInfo(folder), installation))
        return true;
    const QString entry = changedEntry(folder, files, installation);
    if (!entry.isEmpty() && changed)
        *changed << entry;
    return entry.isEmpty();
}

bool isUntouchedCopy(const QString& folder, const Attribute& attribute, QStringList* changed)
{
    const QStringList files = checkedFiles(attribute);
    return !files.isEmpty() && checkAttrTime(folder, attribute, files, changed);
}
