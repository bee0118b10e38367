/*
 * Answers read requests of a view's pages from files or providers of the host. Addresses are
 * brought to one form by placeOf(), both when they are added and when a request arrives, so that
 * different spellings meet at the same key. The public add() functions and remove() go through
 * their whole list even if an entry fails. find() returns null whenever it has no usable answer,
 * and the request then goes to the server.
 */
#include "LocalResources.h"

#include "platform/kbase/KComObject.h"
#include "web/engine/addresses/KJSCommonDataResourceHandler.h"
#include "web/engine/addresses/KJSCommonFileResourceHandler.h"

#include <QFileInfo>

namespace {

// Returns the address in the form that requests have, or an empty one if it isn't a server's.
QUrl placeOf(const QString& address)
{
    QUrl url = QUrl(address).adjusted(QUrl::RemoveQuery | QUrl::RemoveFragment | QUrl::NormalizePathSegments);
    const int usualPort = url.scheme() == "https" ? 443 : 80;
    if (!url.isValid() || url.host().isEmpty() || (url.scheme() != "http" && url.scheme() != "https"))
        return {};
    // The usual port is dropped and others are kept: 443 disappears from an https address, but
    // 8080 stays. In the same way a/../b has become b, and an empty path becomes a single slash
    // below.
    if (url.port() == usualPort)
        url.setPort(-1);
    if (url.path().isEmpty())
        url.setPath("/");
    return url;
}

QString pathOf(const QString& path, KxWebViewResourceProviderType type)
{
    // Accepts resource paths with or without a prefix: qrc:/ui/a.js, :/ui/a.js and /ui/a.js all
    // become :/ui/a.js. File paths are made absolute now, so a later change of the working
    // directory doesn't matter.
    return type == KxWebViewProvider_Resource ? ':' + path.mid(path.indexOf(':') + 1)
                                              : QFileInfo(path).absoluteFilePath();
}

class Received : public IWebViewResourceProviderCallback
{
public:
    void finish(const QByteArray& newContent, const QString& newMimeType) override
    {
        isFinished = true;
        content = newContent;
        mimeType = newMimeType;
    }

    bool isFinished = false;
    QByteArray content;
    QString mimeType;
};

} // namespace

bool LocalResources::add(const QString& address, const Answer& answer)
{
    const QUrl place = placeOf(address);
    // A file must exist when it is added, while a provider is first called when a request comes.
    if (place.isEmpty() || (!answer.provider && !QFileInfo(answer.file).isFile()))
        return false;
    m_answers[place] = answer;
    return true;
}

bool LocalResources::add(const QList<QPair<QString, KxWebViewResourceProvider>>& providers)
{
    // add() stands on the left of && below, so that it runs for the remaining entries after a
    // failure too.
    bool areAllFine = true;
    for (const auto& [address, provider] : providers)
        areAllFine = add(address, {{}, provider}) && areAllFine;
    return areAllFine;
}

bool LocalResources::add(const QList<QPair<QString, QString>>& paths, KxWebViewResourceProviderType type)
{
    bool areAllFine = true;
    for (const auto& [address, path] : paths)
        areAllFine = add(address, {pathOf(path, type), {}}) && areAllFine;
    return areAllFine;
}

bool LocalResources::remove(const QList<QPair<QString, QString>>& paths)
{
    bool areAllFine = true;
    for (const auto& [address, path] : paths)
        areAllFine = m_answers.remove(placeOf(address)) && areAllFine;
    return areAllFine;
}

kbase::xo_comptr<IJSApiResourceHandler> LocalResources::find(IJSApiCefRequest& request) const
{
    // Requests that send data always go to the server.
    const bool isRead =
        !m_answers.isEmpty() && (request.GetMethod() == "GET" || request.GetMethod() == "HEAD");
    // An address that placeOf() rejects gives an empty key, which add() doesn't store. The default
    // answer then has neither provider nor file and leads to null below.
    const Answer answer = isRead ? m_answers.value(placeOf(request.GetURL())) : Answer();
    if (answer.provider) {
        const auto received = std::make_shared<Received>();
        // The provider must finish before it returns, as the request can't wait. It may keep the
        // shared callback, but a later finish() no longer affects this request.
        if (!answer.provider(received) || !received->isFinished)
            return {};
        const auto data = kbase::create<KJSCommonDataResourceHandler>();
        data->init(nullptr, nullptr, &request, received->content, received->mimeType, {});
        return data;
    }
    // If the file has been deleted, the server may still have the resource.
    if (!QFileInfo(answer.file).isFile())
        return {};
    const auto file = kbase::create<KJSCommonFileResourceHandler>();
    file->setFile(request, answer.file);
    return file;
}
