#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

class FileUploader;
class KxBusinessUploader;
class KxTumboUploader;

namespace platform {
struct HttpAnswer;
}

// "common.util": what pages need of the program and the machine beside their own matters. Functions stand in
// blocks by topic, each with a source file of its own (KxJSApiUtil<Topic>.cpp); what a topic remembers is in
// KxJSApiUtilPrivate.h.
class CORVANE_EXPORT KxJSApiUtilHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiUtilHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiUtilHandler() override;

public Q_SLOTS:
    // What there is to call, and which features the product has.
    virtual void getUtilApiVersion(KxWebViewJSContext& context);
    virtual void getBrowserInfo(KxWebViewJSContext& context);
    virtual void support(KxWebViewJSContext& context);
    virtual void isSupported(KxWebViewJSContext& context);
    virtual void querySupportInterface(KxWebViewJSContext& context);
    virtual void getFuncSwitchState(KxWebViewJSContext& context);
    virtual void getEntryControlStatus(KxWebViewJSContext& context);
    virtual void getEntryControlStatusList(KxWebViewJSContext& context);

    // Transfers. Events tell how they go on. Pages of other sites get and send only what the user has chosen
    // in their dialogs.
    virtual void download(KxWebViewJSContext& context);
    virtual void cancelDownload(KxWebViewJSContext& context);
    virtual void isFileDownloadWithCommonUtil(KxWebViewJSContext& context);
    virtual void uploadToTumbo(KxWebViewJSContext& context);
    virtual void uploadToStovra(KxWebViewJSContext& context);
    virtual void uploadByBusiness(KxWebViewJSContext& context);
    virtual void uploadFeedbackData(KxWebViewJSContext& context);

protected:
    // Answers the transfer's id; an empty one without an address.
    QString downloadUrl(const QString& url, const QString& path, bool isDirect, const QString& referer);

private:
    // Whether the makers want to hear of pages that put or start programs on the machine.
    static bool isRiskReport();
    // Tells them, with the page's address.
    void reportRisk(const QString& function, const QString& file, QMap<QString, QString> more = {});

    // An event, for the page's listeners. Pages know these texts with the members in this order.
    void tellPage(const QString& event, const QString& text);
    void tellPage(const QString& event, std::initializer_list<std::pair<const char*, QVariant>> members);

    struct FeedbackUpload;
    KxTumboUploader* getTumboUploader();
    KxBusinessUploader* getBusinessUploader();
    void followUploads(const FileUploader* uploader);
    QString fileToUpload(KxWebViewJSContext& context, const char* noFile);
    void processGetUrlTask(FeedbackUpload& upload, const QString& path, bool isPicture,
                           const platform::HttpAnswer& answer);

    struct Private;
    const std::unique_ptr<Private> d;
};
