#include "web/bridge/dispatch/PageCallChecks.h"

#include "desktop/KDesktopShortcut.h"
#include "platform/PathInside.h"
#include "platform/krt/ksafe.h"
#include "ui/windows/ContainerWindow.h"
#include "web/bridge/dispatch/ChosenPaths.h"
#include "web/bridge/dispatch/PageConditions.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageRequests.h"
#include "web/bridge/dispatch/PageTrust.h"

#include <QJsonDocument>
#include <QMainWindow>
#include <QRegularExpression>
#include <QStandardPaths>

#include <algorithm>

namespace corvane {

namespace {

QString text(const PageCall& call, const char* name)
{
    return call.parameters[name].toString();
}

QUrl address(const PageCall& call)
{
    return QUrl(text(call, "url"));
}

// Returns whether the value contains an address, at any depth, that isn't a web page's.
bool hasOtherAddress(const QVariant& value)
{
    static const QRegularExpression address("^\\s*[A-Za-z][A-Za-z0-9+.-]*:\\S");
    const QVariantList members =
        value.userType() == QMetaType::QVariantMap ? value.toMap().values() : value.toList();
    const QString text = value.toString();
    return std::any_of(members.begin(), members.end(), hasOtherAddress) ||
           (address.match(text).hasMatch() && !isPageRequestAllowed(QUrl(text.trimmed())));
}

// Returns whether the address opens a new e-mail without attachments. Some mail programs would attach any
// file of the user's, even if its path is inside the subject.
bool isSafeMail(const QUrl& url)
{
    static const QRegularExpression attachment("(?<!\\w)attach\\w*\\s*=",
                                               QRegularExpression::CaseInsensitiveOption);
    return url.scheme() == "mailto" &&
           !attachment.match(QUrl::fromPercentEncoding(url.toEncoded())).hasMatch();
}

// Returns the part of the open platform that "call" is for: "account/login".
QString serviceOf(const PageCall& call)
{
    const QUrl url(text(call, "url"), QUrl::TolerantMode);
    return url.host(QUrl::FullyDecoded) + url.path(QUrl::FullyDecoded);
}

QString nativePath(const PageCall& call)
{
    return text(call, "path").replace('\\', '/');
}

// Returns the page that a launcher opens. argument is the page's address, or an object with it, in Base64.
QUrl pageOfLauncher(const QString& argument)
{
    // Anything that isn't Base64 would be a further argument.
    const QByteArray text =
        QByteArray::fromBase64Encoding(argument.toUtf8(), QByteArray::AbortOnBase64DecodingErrors).decoded;
    const QJsonDocument description = QJsonDocument::fromJson(text);
    return QUrl(description.isObject() ? description["url"].toString() : QString::fromUtf8(text));
}

bool isOfSite(const QUrl& page, const QUrl& other)
{
    return isPageRequestAllowed(page) && siteOf(page) == siteOf(other);
}

enum class Launcher { Missing, Own, Others };

Launcher findLauncher(const PageCall& call)
{
    const QString name = text(call, "shortCutName");
    const QString folder = QStandardPaths::writableLocation(QStandardPaths::DesktopLocation);
    QString target;
    QString arguments;
    QString icon;
    int iconIndex = 0;
    QString error;
    if (!platform::isPlainFileName(name))
        return Launcher::Others;
    if (!KDesktopShortcut::resolveDesktopShortcut(folder + '/' + name + ".lnk", target, arguments, icon,
                                                  iconIndex, error))
        return error == "not find file" ? Launcher::Missing : Launcher::Others;
    const QString begin = "/quillane plugin://pageBrowser?";
    const QString argument = arguments.mid(begin.size()).section(' ', 0, 0);
    return arguments.startsWith(begin) && isOfSite(pageOfLauncher(argument), call.page) ? Launcher::Own
                                                                                        : Launcher::Others;
}

} // namespace

bool opensWebPages(const PageCall& call)
{
    const QString addresses[] = {text(call, "url"), text(call, "startupurl"),
                                 call.parameters["params"].toMap()["url"].toString()};
    // The host can open every address that it finds in these parameters.
    return !hasOtherAddress(call.parameters["params"]) && !hasOtherAddress(call.parameters["extraParam"]) &&
           std::all_of(std::begin(addresses), std::end(addresses), [](const QString& address) {
               return address.isEmpty() || isPageRequestAllowed(QUrl(address));
           });
}

bool opensWebPageOrMail(const PageCall& call)
{
    return opensWebPages(call) || isSafeMail(address(call));
}

bool comesFromOwnPage(const PageCall& call)
{
    return mayStartPrograms(call.page);
}

bool opensMail(const PageCall& call)
{
    return isSafeMail(address(call));
}

bool opensNoMail(const PageCall& call)
{
    return address(call).scheme() != "mailto";
}

// An address such as "mavvek://type=open&fileid=7" opens a document. With other types, the launcher runs a
// command line.
bool opensDocument(const PageCall& call)
{
    static const QRegularExpression command("(?<!\\w)(cmd=|type=(?!open\\b))",
                                            QRegularExpression::CaseInsensitiveOption);
    const QString address = QUrl::fromPercentEncoding(text(call, "url").toUtf8());
    return !address.isEmpty() && !address.startsWith("mavzarn:", Qt::CaseInsensitive) &&
           !command.match(address).hasMatch();
}

bool signsIn(const PageCall& call)
{
    return serviceOf(call) == "account/login";
}

bool signsOut(const PageCall& call)
{
    return serviceOf(call) == "account/logout";
}

bool purchases(const PageCall& call)
{
    return serviceOf(call) == "pay/purchase";
}

// The platform sends its code to this address. It decodes names and values that pages have encoded
// themselves.
bool redirectsToItself(const PageCall& call)
{
    const QStringList names = call.parameters.keys();
    const QString address = QUrl::fromPercentEncoding(text(call, "redirect_uri").toUtf8());
    const QUrl target(address, QUrl::StrictMode);
    return std::none_of(names.begin(), names.end(), [](const QString& name) { return name.contains('%'); }) &&
           isPageRequestAllowed(target) && target.host() == call.page.host();
}

bool usesChosenPath(const PageCall& call)
{
    const QString path = nativePath(call);
    return call.chosenPaths &&
           (call.chosenPaths->mayRead(call.page, path) || call.chosenPaths->mayWrite(call.page, path));
}

bool opensChosenDocument(const PageCall& call)
{
    return usesChosenPath(call) && !krt::ksafe::checkPEFile(nativePath(call));
}

bool readsChosenFile(const PageCall& call)
{
    return call.chosenPaths && call.chosenPaths->mayRead(call.page, nativePath(call));
}

bool namesOwnLauncher(const PageCall& call)
{
    return findLauncher(call) == Launcher::Own;
}

bool makesOwnLauncher(const PageCall& call)
{
    return !call.parameters["bUseOriginArgument"].toBool() &&
           isOfSite(pageOfLauncher(text(call, "argument")), call.page) &&
           findLauncher(call) != Launcher::Others;
}

bool hasFewNames(const PageCall& call)
{
    const QVariantMap& parameters = call.parameters;
    return std::all_of(parameters.begin(), parameters.end(), [](const QVariant& parameter) {
        return parameter.toList().size() <= limits::MostNames;
    });
}

bool isOutsideMainWindow(const PageCall& call)
{
    return !qobject_cast<const QMainWindow*>(containerWindowOf(call.view));
}

bool leavesProgramUsable(const PageCall& call)
{
    const QWidget* const window = containerWindowOf(call.view);
    return call.parameters["visible"].toBool() || !window || !window->isModal();
}

bool hasNoArguments(const PageCall& call)
{
    return call.parameters["arguments"].toMap().isEmpty();
}

bool hasNoPath(const PageCall& call)
{
    return text(call, "path").isEmpty();
}

bool leavesFullScreen(const PageCall& call)
{
    return !call.parameters["fullScreen"].toBool();
}

bool copiesTextOrPictures(const PageCall& call)
{
    const QVariantList entries = call.parameters["dataArray"].toList();
    return entries.size() <= limits::MostCopies &&
           std::all_of(entries.begin(), entries.end(), [](const QVariant& entry) {
               const QString type = entry.toMap()["type"].toString();
               return type == "text/html" || type == "text/plain" || type == "image/base64";
           });
}

} // namespace corvane
