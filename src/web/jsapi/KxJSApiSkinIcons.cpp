#include "web/jsapi/KxJSApiSkinHandler.h"

#include "runtime/JsonHelper.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/icons/KFileFilter.h"
#include "ui/skin/KSkin.h"
#include "ui/theme/CurrentSkin.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/KSkinImageSchemeHandler.h"

#include <json/json.h>

#include <QCoreApplication>
#include <QFile>
#include <QIcon>

#include <algorithm>

namespace {

// The icon of a file type, with the suffixes or the type that it represents.
struct FileTypeIconInfo
{
    QString icon;
    QStringList suffixes;
    QString type;
    bool isOnline;
};

const QList<FileTypeIconInfo>& allFileTypeIconInfos()
{
    static const QList<FileTypeIconInfo> icons = [] {
        const KFileFilter& types = *KFileFilter::instance();
        QList<FileTypeIconInfo> all;
        for (const auto group : {KFileFilter::GroupFormat, KFileFilter::GroupOnline, KFileFilter::GroupFolder,
                                 KFileFilter::GroupOther}) {
            const QMap<QString, QStringList> inGroup = types.getFileTypeIconExtMap(group);
            for (auto icon = inGroup.begin(); icon != inGroup.end(); ++icon) {
                if (icon->isEmpty())
                    continue;
                const bool isFormat = group == KFileFilter::GroupFormat;
                all << FileTypeIconInfo{icon.key(), isFormat ? *icon : QStringList(),
                                        isFormat ? types.getAppTypeFromExt(icon->first()) : icon->first(),
                                        group == KFileFilter::GroupOnline};
            }
        }
        return all;
    }();
    return icons;
}

// Adds an icon to the list. If the icon is there already, adds the missing suffixes to it and moves it to the
// end.
void mergeFileTypeIconInfo(QList<FileTypeIconInfo>& icons, const FileTypeIconInfo& icon)
{
    const auto same = std::find_if(icons.begin(), icons.end(), [&](const FileTypeIconInfo& each) {
        return each.icon.compare(icon.icon, Qt::CaseInsensitive) == 0;
    });
    if (same == icons.end()) {
        icons << icon;
        return;
    }
    FileTypeIconInfo merged = *same;
    for (const QString& suffix : icon.suffixes) {
        if (!merged.suffixes.contains(suffix))
            merged.suffixes << suffix;
    }
    if (merged.suffixes.size() == same->suffixes.size())
        return;
    icons.erase(same);
    icons << merged;
}

void addIconOf(QList<FileTypeIconInfo>& icons, const QString& wantedSuffix, const QString& type,
               bool isOnline, bool hasAllSuffixes)
{
    const QString suffix = wantedSuffix.toLower();
    if ((suffix.isEmpty() && type.isEmpty()) ||
        !KFileFilter::instance()->hasFileTypeIcon(suffix, type, isOnline))
        return;
    for (FileTypeIconInfo icon : allFileTypeIconInfos()) {
        const bool isType =
            !type.isEmpty() && icon.isOnline == isOnline && icon.type.compare(type, Qt::CaseInsensitive) == 0;
        if (!isType && (suffix.isEmpty() || !icon.suffixes.contains(suffix)))
            continue;
        if (!hasAllSuffixes)
            icon.suffixes = suffix.isEmpty() ? QStringList() : QStringList(suffix);
        return mergeFileTypeIconInfo(icons, icon);
    }
}

const KSkin* skinManager()
{
    return QCoreApplication::instance()->findChild<KSkin*>();
}

} // namespace

void KxJSApiSkinHandler::getCurrentSkinName(KxWebViewJSContext& context)
{
    const KSkin* const skins = skinManager();
    if (!skins) {
        context.m_result["result"] = "error";
        return;
    }
    const QString name = skins->getSkinInfo().name;
    context.m_result["result"]["skinName"] = name.toStdString();
    if (!parseContextArgs(context, false)["retrieveSkinCssFile"].toBool())
        return;
    const QString sheet =
        NuvoSkin::getSkinPathInPlugins(name, false, false) + '/' + KSkin::getDefaultSkinCssFileName();
    if (!QFile::exists(sheet))
        return;
    context.m_result["result"]["skinCssFile"] = sheet.toStdString();
    context.m_result["result"]["skinThemeModePrefix"] = KSkin::getDefaultSkinThemeModePrefix().toStdString();
}

void KxJSApiSkinHandler::isDarkSkin(KxWebViewJSContext& context)
{
    const KSkin* const skins = skinManager();
    if (!skins) {
        context.m_result["result"] = "error";
        return;
    }
    context.m_result["result"]["isDarkSkin"] = KDrawHelper::isDarkSkin();
    context.m_result["result"]["skinName"] = skins->getSkinInfo().name.toStdString();
}

void KxJSApiSkinHandler::getFileTypeIconInfo(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const bool hasAllSuffixes = parameters["retrieveFullExtList"].toBool();
    QList<FileTypeIconInfo> icons;
    for (const QVariant& wanted : parameters["fileIdentify"].toList()) {
        const QString suffix = wanted.toString();
        const QVariantMap kind = wanted.toMap();
        if (suffix.compare("all", Qt::CaseInsensitive) == 0) {
            icons = allFileTypeIconInfos();
            break;
        }
        if (!suffix.isEmpty())
            addIconOf(icons, suffix, QString(), false, hasAllSuffixes);
        else
            addIconOf(icons, kind["suffix"].toString(), kind["type"].toString(), kind["online"].toBool(),
                      hasAllSuffixes);
    }
    context.m_result["result"] = icons.isEmpty() ? "error" : "ok";
    if (icons.isEmpty())
        return;
    QJsonArray list;
    for (const FileTypeIconInfo& icon : icons)
        list << QJsonObject{{"icon", icon.icon},
                            {"online", icon.isOnline ? "1" : "0"},
                            {"suffix", icon.suffixes.join(';')},
                            {"type", icon.type}};
    context.m_result["data"] =
        JsonHelper::convertQJsonToString(QJsonObject{{"fileIconList", list}}).toStdString();
}

void KxJSApiSkinHandler::getSkinIconPathInfo(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString usualArea = parameters.value("themeArea").toString();
    QJsonArray list;
    for (const QVariant& value : parameters["icons"].toList()) {
        const QVariantMap icon = value.toMap();
        const QString name = icon["name"].toString();
        const QString width = icon["width"].toString();
        const QString height = icon["height"].toString();
        QString area = icon["themeArea"].toString();
        if (area.isEmpty())
            area = usualArea.isEmpty() ? "defaultThemeArea" : usualArea;
        if (name.isEmpty())
            continue;
        const bool isThere = !KDrawHelper::loadIcon(name).availableSizes().isEmpty();
        const QStringList path{
            KSkinImageSchemeHandler::schemeName() + "://skin", "icon", area, width, height, name};
        list << QJsonObject{{"name", name},
                            {"width", width},
                            {"height", height},
                            {"themeArea", area},
                            {"path", isThere ? path.join('/') : QString()}};
    }
    context.m_result["data"] = JsonHelper::convertQJsonToJsonCpp(list);
    context.m_result["result"] = list.isEmpty() ? "error" : "ok";
}
