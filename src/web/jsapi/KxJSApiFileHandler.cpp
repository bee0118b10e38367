#include "web/jsapi/KxJSApiFileHandler.h"

#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "platform/krt/ksafe.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/HandlerUtilities.h"
#include "web/jsapi/ProtectedPaths.h"

#include <json/json.h>

#include <QFile>
#include <QFileInfo>

#include <cerrno>

namespace {

const corvane::PageNamespace files("common.file", corvane::createHandler<KxJSApiFileHandler>);

// A larger file wouldn't fit into the result's string.
constexpr qint64 LargestFile = 256 << 20;

// Returns the reason why the file mustn't be written, or null.
const char* problemWith(const QString& path)
{
    if (!krt::dirs::isFileFormatSafe(path) || !corvane::isValidFileName(path) ||
        krt::ksafe::checkPEFile(path))
        return "illegal file";
    return corvane::isProtectedPath(path) ? "illegal path" : nullptr;
}

const char* problemWith(const QByteArray& content)
{
    if (content.isEmpty())
        return "file content is empty";
    return krt::ksafe::checkPEFile(content) ? "file content error" : nullptr;
}

// Returns whether the error is about the disk and not about the path.
bool isDiskError(int error)
{
    return error == ENOSPC || error == EDQUOT || error == EIO || error == EFBIG;
}

} // namespace

void KxJSApiFileHandler::open(KxWebViewJSContext& context)
{
    const QString path = corvane::toNativePath(parseContextArgs(context, true)["path"].toString());
    if (path.isEmpty())
        return corvane::refuseCall(context, "empty file path");
    QFile file(path);
    if (!file.exists())
        return corvane::refuseCall(context, "file path not exists");
    // Reading from a pipe or a device could take forever.
    if (!QFileInfo(path).isFile() || !file.open(QFile::ReadOnly))
        return corvane::refuseCall(context, "file path open failed");
    const QByteArray content = file.read(LargestFile + 1);
    // The drive may have been unplugged meanwhile.
    if (content.size() > LargestFile || file.error() != QFile::NoError)
        return corvane::refuseCall(context, "file path open failed");
    context.m_result["size"] = std::to_string(content.size());
    context.m_result["data"] = content.toBase64().toStdString();
    context.m_result["path"] = path.toStdString();
}

void KxJSApiFileHandler::create(KxWebViewJSContext&) {}

void KxJSApiFileHandler::del(KxWebViewJSContext&) {}

void KxJSApiFileHandler::exist(KxWebViewJSContext& context)
{
    const QString path = corvane::toNativePath(parseContextArgs(context, true)["filePath"].toString());
    if (path.isEmpty())
        corvane::refuseCall(context, "input json invalid");
    else
        context.m_result["exist"] = QFileInfo::exists(path);
}

void KxJSApiFileHandler::write(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    const QString path = corvane::toNativePath(parameters["path"].toString());
    if (const char* const problem = problemWith(path))
        return corvane::refuseCall(context, problem);
    const QByteArray content = QByteArray::fromBase64(parameters["content"].toString().toLatin1());
    if (const char* const problem = problemWith(content))
        return corvane::refuseCall(context, problem);
    const QFileInfo place(path);
    if (path.isEmpty() || !place.dir().exists() || (place.exists() && !place.isFile()))
        return corvane::refuseCall(context, "create file failed");
    if (!platform::writeWholeFile(path, content))
        return corvane::refuseCall(context, isDiskError(errno) ? "write file failed" : "create file failed");
    context.m_result["size"] = std::to_string(content.size());
}

#include "moc_KxJSApiFileHandler.cpp"
