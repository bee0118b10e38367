#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IJSApiResourceHandler.h"

#include <QFile>
#include <QFileInfo>
#include <QUrl>

// Finds the file for a local URL: "https://<local host>/<category>/...". Each category has a subclass that
// knows where its files are. A handler serves one request.
class KJSLocalUrlResourceHandler
{
public:
    virtual ~KJSLocalUrlResourceHandler() = default;

    // Finds the file. urlPath begins with the category, without a "/". frame is the one that sends the
    // request.
    void Init(IJSApiCefFrame* frame, IJSApiCefRequest* request, const QString& urlPath);

protected:
    struct LocalUrl
    {
        bool isFine = false;
        QString folder;
        QString subPath;
        QString fullPath; // if set, replaces folder and subPath
        // The position in the URL's path at which the file's path on the web begins.
        int remoteOffset = 0;
    };

    explicit KJSLocalUrlResourceHandler(bool opensFile)
        : m_opensFile(opensFile)
    {}

    virtual bool _PreCheck() { return true; }
    virtual LocalUrl _ParseLocalUrl(const QStringList& segments) = 0;
    virtual QString _GetRemoteBaseUrl() { return {}; }
    virtual bool _CheckFile() { return true; }

    void warn(const char* operation, const char* message,
              std::initializer_list<struct ResourceLogField> fields);

    QString _GetRemoteUrl();
    JSApiHeaders _BuildResponseHeaders() const;

    QString m_urlPath;
    QString m_path;
    QUrl m_askingPage; // empty if the program itself sends the request
    QFileInfo m_info;
    QFile m_file;
    IJSApiCefRequest::ResourceType m_type = IJSApiCefRequest::MainFrame;
    bool m_isReady = false;

private:
    void _Setup();
    bool _ParseFilePath();

    const bool m_opensFile;
    bool m_isParsed = false;
    int m_remoteOffset = 0;
};

// Serves the file by its path.
class KJSLocalUrlFileResourceHandler : public IJSApiFileResourceHandler, public KJSLocalUrlResourceHandler
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiFileResourceHandler>(this, identifier, object);
    }
    // Returns the file's path, or an empty string if the URL has no file or its file must not be served.
    QString GetFilePath() override { return m_path; }
    QString GetRemoteAddress() override { return _GetRemoteUrl(); }
    JSApiHeaders GetHeaders() override { return _BuildResponseHeaders(); }

protected:
    explicit KJSLocalUrlFileResourceHandler(bool opensFile = false)
        : KJSLocalUrlResourceHandler(opensFile)
    {}
};

// Reads the file for the engine, because it can be one of the program's resources.
class KJSLocalUrlDataResourceHandler : public IJSApiDataResourceHandler, public KJSLocalUrlResourceHandler
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiDataResourceHandler>(this, identifier, object);
    }
    bool IsOpen() override { return m_isReady; }
    qint64 GetSize() override { return m_info.size(); }
    QString GetMimeType() override { return {}; }
    QString GetFileSuffix() override { return m_info.suffix(); }
    QString GetRemoteAddress() override { return _GetRemoteUrl(); }
    JSApiHeaders GetHeaders() override { return _BuildResponseHeaders(); }
    int Read(char* buffer, qint64 size, qint64* read, bool* isAtEnd) override;
    int Skip(qint64 count, qint64* skipped, qint64* position) override;

protected:
    KJSLocalUrlDataResourceHandler()
        : KJSLocalUrlResourceHandler(true)
    {}
};
