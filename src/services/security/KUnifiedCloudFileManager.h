#pragma once

#include "services/security/IKDigitalAssetsManager.h"

namespace kdam {

// Reads what the company says at every question: it changes while programs run.
class KUnifiedCloudFileManager final : public IKUnifiedCloudFileManager
{
public:
    bool getUploadStrategy(QString& roamingMode, QString& uploadStrategy) override;
    bool getNewDocumentUploadPolicy(bool& uploadNewDocuments, bool& userMayChange) override;
    bool isUploadStrategyModifiable(bool& modifiable) override;
    bool setUploadStrategyModification(bool modifiable) override;
};

} // namespace kdam
