#pragma once

#include "services/security/IKDigitalAssetsManager.h"

namespace kdam {

// The library's implementation of IKUnifiedCloudFileManager. Reads the company's rules with each call,
// because they can change while programs run.
class KUnifiedCloudFileManager final : public IKUnifiedCloudFileManager
{
public:
    bool getUploadStrategy(QString& roamingMode, QString& uploadStrategy) override;
    bool getNewDocumentUploadPolicy(bool& uploadNewDocuments, bool& userMayChange) override;
    bool isUploadStrategyModifiable(bool& modifiable) override;
    bool setUploadStrategyModification(bool modifiable) override;
};

} // namespace kdam
