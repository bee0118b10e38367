#include "desktop/KOnlineFileConfigMgr.h"

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "desktop/OnlineFilesAddOn.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "plugins/manager/kpluginconfig.h"
#include "runtime/KxLoggerLite.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QFileInfo>

namespace {

const QString AddOn = QStringLiteral("konlinefileconfig");

QString libraryIn(const QString& folder)
{
    return folder.isEmpty() ? QString() : folder + '/' + krt::getLibFileName(AddOn);
}

const QIcon& keptIcon(QIcon& cache, const QString& path)
{
    if (cache.isNull() && !path.isEmpty())
        cache = QIcon(path);
    return cache;
}

} // namespace

KOnlineFileConfigMgr::KOnlineFileConfigMgr(QObject* parent)
    : QObject(parent)
{
    const krt::PerfMethodSpan span("KOnlineFileConfigMgr::KOnlineFileConfigMgr");
    if (LoadDll())
        getOnlineFileInfo();
}

KOnlineFileConfigMgr::~KOnlineFileConfigMgr()
{
    if (const auto uninit =
            corvane::functionOf<decltype(&UninitOnlineFileConfig)>(m_library, "UninitOnlineFileConfig"))
        uninit();
}

bool KOnlineFileConfigMgr::LoadDll()
{
    if (m_library)
        return true;
    const krt::PerfMethodSpan span("KOnlineFileConfigMgr::LoadDll");
    m_folder = kpluginconfig::getPluginPath(AddOn, {});
    if (!QFileInfo(libraryIn(m_folder)).isFile())
        m_folder = krt::dirs::frameworks("addons/" + AddOn);
    const QString path = libraryIn(m_folder);
    if (!QFileInfo(path).isFile()) {
        KxLoggerLite::writeInfo("KOnlineFileConfigMgr", "dllPath not exists, dllPath is " + path);
        return false;
    }
    m_library = KLibraries::holdFile(path);
    if (!m_library) {
        KxLoggerLite::writeInfo("KOnlineFileConfigMgr", "can not load");
        return false;
    }
    if (const auto init =
            corvane::functionOf<decltype(&InitOnlineFileConfig)>(m_library, "InitOnlineFileConfig"))
        init();
    InitResource();
    return true;
}

void KOnlineFileConfigMgr::InitResource()
{
    const krt::PerfMethodSpan span("KOnlineFileConfigMgr::InitResource");
    const QString resources = kpluginconfig::getPluginPath(AddOn + "_res", {});
    const bool isInstalled = m_folder.startsWith(krt::dirs::frameworks());
    const bool hasResources = !resources.isEmpty() && QFileInfo(resources).isDir() && isInstalled;
    if (const auto setPath = corvane::functionOf<decltype(&SetResPath)>(m_library, "SetResPath"))
        setPath(hasResources ? resources : m_folder);
}

QMap<QString, KOnlineFileInfoStruct> KOnlineFileConfigMgr::getOnlineFileInfo()
{
    const krt::PerfMethodSpan span("KOnlineFileConfigMgr::getOnlineFileInfo");
    if (!LoadDll())
        return {};
    const auto getTable = corvane::functionOf<decltype(&GetOnlineFileInfo)>(m_library, "GetOnlineFileInfo");
    if (m_table.isEmpty() && getTable)
        m_table = getTable();
    return m_table;
}

KOnlineFileInfoStruct* KOnlineFileConfigMgr::find(const QString& suffix)
{
    if (!LoadDll())
        return nullptr;
    if (m_table.isEmpty())
        getOnlineFileInfo();
    const auto entry = m_table.find(suffix);
    return entry == m_table.end() ? nullptr : &*entry;
}

template<typename Value>
Value KOnlineFileConfigMgr::valueOf(const QString& suffix, Value KOnlineFileInfoStruct::*member,
                                    Value fallback)
{
    const KOnlineFileInfoStruct* const entry = find(suffix);
    return entry ? entry->*member : fallback;
}

QIcon KOnlineFileConfigMgr::GetFileIconFromMap(const QString& suffix)
{
    KOnlineFileInfoStruct* const entry = find(suffix);
    return entry ? keptIcon(entry->iconCache, entry->iconPath) : QIcon();
}

QIcon KOnlineFileConfigMgr::GetFileSvgIconFromMap(const QString& suffix)
{
    KOnlineFileInfoStruct* const entry = find(suffix);
    if (entry && !entry->svgIconName.isEmpty())
        return KDrawHelper::loadIcon(entry->svgIconName);
    return entry ? keptIcon(entry->svgIconCache, entry->svgIconPath) : QIcon();
}

QIcon KOnlineFileConfigMgr::GetFileSvg24IconFromMap(const QString& suffix)
{
    KOnlineFileInfoStruct* const entry = find(suffix);
    if (entry && !entry->svgIconName.isEmpty())
        return KDrawHelper::loadIcon(entry->svgIconName);
    return entry ? keptIcon(entry->svg24IconCache, entry->svg24IconPath) : QIcon();
}

QString KOnlineFileConfigMgr::GetIcoPathFromMap(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::icoPath);
}

QString KOnlineFileConfigMgr::GetSvgIconNameFromMap(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::svgIconName);
}

QString KOnlineFileConfigMgr::GetSvgIconPathFromMap(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::svgIconPath);
}

QString KOnlineFileConfigMgr::GetSvgThumbIconNameFromMap(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::svgThumbIconName);
}

QString KOnlineFileConfigMgr::GetFileAppTypeFromMap(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::appType);
}

bool KOnlineFileConfigMgr::IsOnlineFileType(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::onlineFileType);
}

bool KOnlineFileConfigMgr::IsSupportConfig(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::supportConfig);
}

bool KOnlineFileConfigMgr::IsSupportOpenFile(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::supportOpenFile);
}

bool KOnlineFileConfigMgr::IsFullUrl(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::fullUrl);
}

bool KOnlineFileConfigMgr::IsSupportHistoryVersionPreview(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::supportHistoryVersionPreview);
}

bool KOnlineFileConfigMgr::IsSupportHistoryVersionSaveas(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::supportHistoryVersionSaveas);
}

QString KOnlineFileConfigMgr::GetFileOpenUrlFromMap(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::openUrl);
}

QString KOnlineFileConfigMgr::GetFileOpenCmdFromMap(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::openCmd);
}

QString KOnlineFileConfigMgr::GetFileOpenWidgetType(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::openWidgetType);
}

bool KOnlineFileConfigMgr::IsNeedShowFileSuffix(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::needShowFileSuffix, true);
}

bool KOnlineFileConfigMgr::IsAllowShare(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::allowShare);
}

bool KOnlineFileConfigMgr::IsAllowCopy(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::allowCopy);
}

bool KOnlineFileConfigMgr::IsAllowCut(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::allowCut);
}

bool KOnlineFileConfigMgr::IsAllowCooperateEdit(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::allowCooperateEdit);
}

bool KOnlineFileConfigMgr::IsShowDuplicateMenu(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::showDuplicateMenu);
}

bool KOnlineFileConfigMgr::IsShowTransferMenu(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::showTransferMenu);
}

bool KOnlineFileConfigMgr::IsShowSendShareFolderMenu(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::showSendShareFolderMenu);
}

bool KOnlineFileConfigMgr::IsShowHistoryVersionMenu(const QString& suffix)
{
    return valueOf(suffix, &KOnlineFileInfoStruct::showHistoryVersionMenu);
}

bool KOnlineFileConfigMgr::hasSuffixType(const QString& suffix)
{
    return find(suffix) != nullptr;
}

#include "moc_KOnlineFileConfigMgr.cpp"
