#include "core/Capabilities.h"

#include "core/ServiceDomains.h"
#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "services/domains/KDomainMgr.h"

#include <QUrl>

namespace corvane {

namespace {

constexpr int JapaneseLanguage = 0x411;

bool isOn(const char* productSwitch)
{
    return krt::kcmc::support(productSwitch);
}

bool isOnInOffice(const char* key)
{
    krt::KPluginsSettings settings;
    settings.beginGroup("officespace");
    return settings.value(key, true).toBool();
}

// For what only a service can tell that isn't there yet.
bool isUnknown()
{
    return false;
}

bool isIntranet()
{
    const KDomainMgr* const domains = domainMgr();
    return domains && domains->isIntranet();
}

bool isOnline()
{
    return !isSupported(Intranet);
}

bool isOnlineWithCloud()
{
    return isOnline() && isSupported(CloudDocuments);
}

bool hasCompanySyncFolder()
{
    return isSupported(CloudSyncFolder) &&
           krt::product::getFuncSwitchState("supportCompanySyncFolder", true, krt::product::KRTRegInfo());
}

bool hasHistoryVersionV2()
{
    krt::product::KRTRegInfo cloud;
    cloud.organization = "Halvane";
    cloud.application = "VEKCloud";
    return isOnline() && krt::product::getFuncSwitchState("supportHistoryVersionV2", true, cloud);
}

bool hasDomainConfigurationV7()
{
    if (!hasV7ConfigurationUrl() || !isOn("MutiNetSwitch"))
        return hasV7ConfigurationUrl();
    const KDomainMgr* const domains = domainMgr();
    return domains && domains->isIntranetV7();
}

struct Rule
{
    Capability capability;
    bool (*holds)();
    // What it says is the answer for the whole mask.
    bool decides = false;
};

// In the order of examination.
const Rule rules[] = {
    {CloudDocuments, [] { return krt::kcmc::enable("CloudDocOnline"); }},
    {CompanyUser, isUnknown},
    {Intranet, isIntranet},
    {IntranetOutsideItsVersion, [] { return isIntranet() && !isOn("IntranetVersion"); }},
    {NetworkOnStartPage, [] { return !isOn("CheckNetwork") || isOn("StartPageNetwork"); }},
    {WeChatCustomerService,
     [] { return isOn("WeChatCustomerService") && krt::i18n::displayLCID(true) != JapaneseLanguage; }},
    {WeChatFeedbackCode, [] { return isOn("FeedbackWeChatQRCode"); }, true},
    {FileTransferAssistance,
     [] {
         return isOnlineWithCloud() && isOn("FileTransferAssistance") &&
                krt::KCommonSettings().value("enableTransferAssistance", true).toBool();
     }},
    {AttachmentLink,
     [] {
         return isOnlineWithCloud() && !isOn("BlockAttachmentLink") && !isSupported(DomainConfigurationV7) &&
                isOnInOffice("attachmentLinkSwitch");
     }},
    {AttachmentHyperlink,
     [] {
         return isOnlineWithCloud() && !isOn("BlockAttachmentLink") &&
                isOnInOffice("attachmentHyperlinkSwitch");
     }},
    {CloudSyncFolder, [] { return isOnlineWithCloud() && isOn("CloudDiskSyncFolder"); }},
    {HistoryDialog, [] { return isOnline() && isOn("HistoryDlgByVekBox"); }},
    {HistoryVersionV2, hasHistoryVersionV2},
    {PdfTransferDetails, [] { return !isOn("PDFShieldTransferDetail"); }},
    {SyncFolder, [] { return isSupported(CloudSyncFolder); }},
    {CompanySyncFolder, hasCompanySyncFolder},
    {Internet, isOnline},
    {DomainConfigurationV7, hasDomainConfigurationV7},
    {PdfScreenCheckWithoutCloud,
     [] { return isOn("PDFCheckScreenCloudFunc") && !krt::kcmc::enable("CloudDocs"); }, true},
    {ProtectedArea, [] { return isOnline() && isOn("ProtectArea"); }},
    {Proofreading, isUnknown},
    {AiProofreading, isUnknown},
};

} // namespace

bool isSupported(quint64 capabilities)
{
    for (const Rule& rule : rules) {
        if (!(capabilities & rule.capability))
            continue;
        const bool holds = rule.holds();
        if (!holds || rule.decides)
            return holds;
    }
    return true;
}

bool hasV7ConfigurationUrl()
{
    const QString address = krt::kcmc::value("DomainCfgs", "CfgV7Url");
    return !address.isEmpty() && QUrl(address, QUrl::TolerantMode).isValid();
}

bool isSupportedEx(quint64 capabilities)
{
    for (const Rule& rule : rules) {
        const bool counts = rule.capability <= Internet && (capabilities & rule.capability);
        if (counts && isSupported(rule.capability))
            return true;
    }
    return false;
}

} // namespace corvane
