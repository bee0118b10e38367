#include "core/Capabilities.h"

#include "platform/krt/i18n.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"

#include <QUrl>

#include <atomic>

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

// A rule that a service has set. Setting and reading rules is thread-safe.
struct ServiceRule
{
    Capability capability;
    std::atomic<CapabilityRule> holds{nullptr};
};

ServiceRule serviceRules[] = {
    {CompanyUser}, {Intranet}, {DomainConfigurationV7}, {Proofreading}, {AiProofreading}};

template<Capability capability>
bool saysService()
{
    for (const ServiceRule& rule : serviceRules) {
        if (rule.capability == capability) {
            const CapabilityRule holds = rule.holds;
            return holds && holds();
        }
    }
    return false;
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
    return hasV7ConfigurationUrl() && (!isOn("MutiNetSwitch") || saysService<DomainConfigurationV7>());
}

struct Rule
{
    Capability capability;
    bool (*holds)();
    // Whether its result is that of the whole mask.
    bool decides = false;
};

// The rules in the order in which they are checked.
const Rule Rules[] = {
    {CloudDocuments, [] { return krt::kcmc::enable("CloudDocOnline"); }},
    {CompanyUser, saysService<CompanyUser>},
    {Intranet, saysService<Intranet>},
    {IntranetOutsideItsVersion, [] { return isSupported(Intranet) && !isOn("IntranetVersion"); }},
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
    {Proofreading, saysService<Proofreading>},
    {AiProofreading, saysService<AiProofreading>},
};

} // namespace

void setCapabilityRule(Capability capability, CapabilityRule holds)
{
    for (ServiceRule& rule : serviceRules) {
        if (rule.capability == capability)
            rule.holds = holds;
    }
}

bool isSupported(quint64 capabilities)
{
    for (const Rule& rule : Rules) {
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
    // Stored, because every call to the cloud service checks it, and the product file doesn't change.
    static const bool isThere = [] {
        const QString address = krt::kcmc::value("DomainCfgs", "CfgV7Url");
        return !address.isEmpty() && QUrl(address, QUrl::TolerantMode).isValid();
    }();
    return isThere;
}

bool isSupportedEx(quint64 capabilities)
{
    for (const Rule& rule : Rules) {
        const bool counts = rule.capability <= Internet && (capabilities & rule.capability);
        if (counts && isSupported(rule.capability))
            return true;
    }
    return false;
}

} // namespace corvane
