#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QString>
#include <QVariantMap>

// A company's rules for documents, see KCloudSvrProxy::getDigitalAssetsManager().
namespace kdam {

// The rules for saving documents to the cloud. If no user is signed in or the company's rules aren't known
// yet, the functions return false and reset their output parameters.
class CORVANE_EXPORT IKUnifiedCloudFileManager
{
public:
    virtual ~IKUnifiedCloudFileManager() = default;

    // Reads how documents are uploaded. roamingMode is "auto", "manual" or "unknown". uploadStrategy is
    // "force_upload", "forbid_upload", "default_upload" or "default_not_upload", or empty for users without a
    // company.
    virtual bool getUploadStrategy(QString& roamingMode, QString& uploadStrategy) = 0;
    virtual bool getNewDocumentUploadPolicy(bool& uploadNewDocuments, bool& userMayChange) = 0;
    // Reads whether the user's own choice applies, if the company permits one. Company accounts only.
    virtual bool isUploadStrategyModifiable(bool& modifiable) = 0;
    virtual bool setUploadStrategyModification(bool modifiable) = 0;
};

// Adds security labels to documents that web pages show.
class CORVANE_EXPORT IKWebPluginsManager
{
public:
    virtual ~IKWebPluginsManager() = default;

    // Asks the plug-in "kwebdocscontrol" to call webObject's method setSecurityLabel(QVariantMap). The
    // plug-in must be in the product's list for the program.
    virtual void setSecurityLabel(const QVariantMap& params, const QPointer<QObject>& webObject) = 0;
    // Returns the object that was registered under the ID, and removes it. Called by the add-on. Returns null
    // if the object has been deleted.
    virtual QPointer<QObject> takeWebObject(const QString& uuid) = 0;
};

// Owns the two managers, which are created when they are first needed.
class CORVANE_EXPORT IKDigitalAssetsManager
{
public:
    virtual ~IKDigitalAssetsManager() = default;

    virtual IKUnifiedCloudFileManager* getUnifiedCloudFileManager() = 0;
    virtual IKWebPluginsManager* getWebPluginsManager() = 0;
};

} // namespace kdam
