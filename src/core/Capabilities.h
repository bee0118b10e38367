#pragma once

#include "platform/Export.h"

#include <QtGlobal>

namespace corvane {

// A capability of the installed product. Depends on switches of the product, settings, the network and the
// account.
enum Capability : quint64 {
    CloudDocuments = 0x1,
    CompanyUser = 0x2,
    Intranet = 0x8,
    NetworkOnStartPage = 0x10,
    WeChatCustomerService = 0x20,
    WeChatFeedbackCode = 0x40,
    IntranetOutsideItsVersion = 0x80,
    FileTransferAssistance = 0x100,
    AttachmentLink = 0x200,
    AttachmentHyperlink = 0x400,
    CloudSyncFolder = 0x800,
    HistoryDialog = 0x1000,
    HistoryVersionV2 = 0x2000,
    SyncFolder = 0x4000,
    CompanySyncFolder = 0x8000,
    Internet = 0x10000,
    PdfTransferDetails = 0x20000,
    DomainConfigurationV7 = 0x40000,
    PdfScreenCheckWithoutCloud = 0x80000,
    ProtectedArea = 0x100000,
    Proofreading = 0x200000,
    AiProofreading = 0x400000,
};

// Returns whether all given capabilities are available. If WeChatFeedbackCode or PdfScreenCheckWithoutCloud
// is one of them and available, those that would be checked after it are ignored.
CORVANE_EXPORT bool isSupported(quint64 capabilities);

// Returns whether any of the given capabilities is available. Ignores PdfTransferDetails and all with a
// higher value.
CORVANE_EXPORT bool isSupportedEx(quint64 capabilities);

// Returns whether a capability that depends on a service is available: Intranet, DomainConfigurationV7 (if
// the product can use several networks), CompanyUser, Proofreading or AiProofreading. Must be thread-safe.
using CapabilityRule = bool (*)();
// Sets the rule for a capability. Called by its service, because this layer doesn't know the services.
// Without a rule, the capability isn't available.
void setCapabilityRule(Capability capability, CapabilityRule rule);

// Returns whether the conditions of DomainConfigurationV7 are true, except those in the domain configuration
// itself.
bool hasV7ConfigurationUrl();

} // namespace corvane
