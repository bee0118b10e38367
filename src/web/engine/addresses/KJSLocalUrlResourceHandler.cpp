#include "web/engine/addresses/KJSLocalUrlResourceHandler.h"

#include "platform/PathInside.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcc.h"
#include "runtime/KxLoggerLite.h"
#include "web/engine/addresses/ResourceHeaders.h"

#include <QDateTime>
#include <QDir>
#include <QJsonDocument>
#include <QJsonObject>
#include <QLocale>

namespace {

constexpr wchar_t Tag[] = L"LocalUrlResourceHandler";

// Returns additional response headers that an administrator has configured. Read once for each process.
JSApiHeaders loadCustomRespHeaders()
{
    if (!krt::kcc::value(krt::kcc::pluginPerfix() + "cef/localurl/enableCustomConfig").toBool() ||
        krt::dirs::halvaneHome().isEmpty())
        return {};
    QFile file(krt::dirs::halvaneHome() + "/sulohome/kfecommonresource/handlercfg.json");
    if (!file.open(QFile::ReadOnly))
        return {};
    JSApiHeaders headers;
    const QJsonObject configured = QJsonDocument::fromJson(file.readAll()).object()["respHeaders"].toObject();
    for (auto header = configured.begin(); header != configured.end(); ++header)
        headers.emplace(header.key(), header.value().toVariant().toString());
    return headers;
}

} // namespace

void KJSLocalUrlResourceHandler::Init(IJSApiCefFrame* frame, IJSApiCefRequest* request,
                                      const QString& urlPath)
{
    m_urlPath = urlPath;
    if (request)
        m_type = request->GetResourceType();
    if (frame)
        m_askingPage = QUrl(frame->GetURL());
    _Setup();
}

void KJSLocalUrlResourceHandler::_Setup()
{
    constexpr char Operation[] = "KJSLocalUrlResourceHandler::_Setup";
    if (!_PreCheck()) {
        warn(Operation, "PreCheck local url request failed.", {{"url", m_urlPath}});
        return;
    }
    if (!_ParseFilePath())
        return;
    m_info.setFile(m_path);
    if (!m_info.exists()) {
        warn(Operation, "Local file doesn't exist.", {{"path", m_path}});
        return;
    }
    if (!m_opensFile)
        return;
    m_file.setFileName(m_path);
    if (!m_file.open(QFile::ReadOnly)) {
        warn(Operation, "Open local file failed.", {{"path", m_path}});
        return;
    }
    m_isReady = _CheckFile();
    if (!m_isReady) {
        warn(Operation, "Check local file failed.", {{"path", m_path}});
        // The file isn't what its name says, so it must not be served.
        m_path.clear();
    }
}

bool KJSLocalUrlResourceHandler::_ParseFilePath()
{
    constexpr char Operation[] = "KJSLocalUrlResourceHandler::_ParseFilePath";
    const QString type = QString::number(m_type);
    const LocalUrl local = _ParseLocalUrl(m_urlPath.split('/'));
    if (!local.isFine) {
        warn(Operation, "Parse local url failed.", {{"type", type}, {"url", m_urlPath}});
        return false;
    }
    m_isParsed = true;
    m_remoteOffset = local.remoteOffset;
    const QString path =
        local.fullPath.isEmpty() ? platform::pathInside(local.folder, local.subPath) : local.fullPath;
    if (path.isEmpty()) {
        warn(Operation, "Parse resource path failed.",
             {{"type", type},
              {"url", m_urlPath},
              {"fullPath", local.fullPath},
              {"dirPath", local.folder},
              {"subPath", local.subPath}});
        return false;
    }
    m_path = path;
    logResource(KxLoggerLite::Info(), Tag, Operation, "Get local url file path.",
                {{"type", type}, {"url", m_urlPath}, {"path", m_path}});
    return true;
}

void KJSLocalUrlResourceHandler::warn(const char* operation, const char* message,
                                      std::initializer_list<ResourceLogField> fields)
{
    logResource(KxLoggerLite::Warning(), Tag, operation, message, fields);
}

QString KJSLocalUrlResourceHandler::_GetRemoteUrl()
{
    const QString base = m_isParsed ? _GetRemoteBaseUrl() : QString();
    return base.isEmpty() ? QString() : base + '/' + m_urlPath.mid(m_remoteOffset);
}

JSApiHeaders KJSLocalUrlResourceHandler::_BuildResponseHeaders() const
{
    static const JSApiHeaders custom = loadCustomRespHeaders();
    JSApiHeaders headers = localResourceHeaders(m_type);
    headers.emplace(
        "Date", QLocale::c().toString(QDateTime::currentDateTimeUtc(), "ddd, dd MMM yyyy hh:mm:ss") + " GMT");
    headers.emplace("Cache-Control", "public, max-age=31536000");
    headers.insert(custom.begin(), custom.end());
    return headers;
}

int KJSLocalUrlDataResourceHandler::Read(char* buffer, qint64 size, qint64* read, bool* isAtEnd)
{
    return readResource(m_file.isOpen() ? &m_file : nullptr, buffer, size, read, isAtEnd);
}

int KJSLocalUrlDataResourceHandler::Skip(qint64 count, qint64* skipped, qint64* position)
{
    return skipResource(m_file.isOpen() ? &m_file : nullptr, count, skipped, position);
}
