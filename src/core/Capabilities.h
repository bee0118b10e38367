#pragma once

#include "platform/Export.h"

#include <QtGlobal>

namespace corvane {

// What the installed product lets its user do. A capability combines switches of the product, settings, and
// facts about the network and the account.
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

// Whether every capability of the mask holds. WeChatFeedbackCode and PdfScreenCheckWithoutCloud decide alone
// once those with a smaller place in the order of examination hold.
CORVANE_EXPORT bool isSupported(quint64 capabilities);

// Whether any of them holds; PdfTransferDetails and those above it don't count.
CORVANE_EXPORT bool isSupportedEx(quint64 capabilities);

// Tells whether a capability holds that depends on a service: Intranet, DomainConfigurationV7 (where the
// product can reach several networks), CompanyUser, Proofreading, AiProofreading. Without a rule it doesn't
// hold. The service registers it, so that this floor needn't know the service. Any thread may ask.
using CapabilityRule = bool (*)();
void setCapabilityRule(Capability capability, CapabilityRule rule);

// The part of DomainConfigurationV7 that doesn't depend on what the domain configuration says itself.
bool hasV7ConfigurationUrl();

} // namespace corvane
