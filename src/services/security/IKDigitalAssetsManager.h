#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QString>
#include <QVariantMap>

// What a company wants of its people's documents, as programs ask it
// (KCloudSvrProxy::getDigitalAssetsManager).
namespace kdam {

// Whether documents go to the cloud. False, with the outputs at their start values, when nobody is signed in
// or the user's company hasn't said anything yet.
class CORVANE_EXPORT IKUnifiedCloudFileManager
{
public:
    virtual ~IKUnifiedCloudFileManager() = default;

    // The mode is "auto", "manual" or "unknown". The strategy is "force_upload", "forbid_upload",
    // "default_upload" or "default_not_upload"; empty for people without a company.
    virtual bool getUploadStrategy(QString& roamingMode, QString& uploadStrategy) = 0;
    virtual bool getNewDocumentUploadPolicy(bool& uploadNewDocuments, bool& userMayChange) = 0;
    // Whether what the user wants counts, where the company leaves it to the user. Companies only.
    virtual bool isUploadStrategyModifiable(bool& modifiable) = 0;
    virtual bool setUploadStrategyModification(bool modifiable) = 0;
};

// The security labels of documents that web pages show.
class CORVANE_EXPORT IKWebPluginsManager
{
public:
    virtual ~IKWebPluginsManager() = default;

    // Has the plug-in "kwebdocscontrol" give the object the label, in its method
    // setSecurityLabel(QVariantMap). The product has to list it among those of the program.
    virtual void setSecurityLabel(const QVariantMap& params, const QPointer<QObject>& webObject) = 0;
    // For the add-on, once: the object that asked under this id. Null when it has gone.
    virtual QPointer<QObject> takeWebObject(const QString& uuid) = 0;
};

// Owns both; each is made by the first question.
class CORVANE_EXPORT IKDigitalAssetsManager
{
public:
    virtual ~IKDigitalAssetsManager() = default;

    virtual IKUnifiedCloudFileManager* getUnifiedCloudFileManager() = 0;
    virtual IKWebPluginsManager* getWebPluginsManager() = 0;
};

} // namespace kdam
