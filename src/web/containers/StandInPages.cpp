/*
 * Finds the local pages that replace a web page after an error, and recognises their URLs. The
 * skin travels in the fragment and the retry request in the query, so comparisons ignore both.
 */
#include "web/containers/StandInPages.h"

#include "platform/krt/i18n.h"
#include "ui/theme/CurrentSkin.h"

namespace corvane {

namespace {

// Returns the page in the user's language, or in the default language, which is always installed.
QUrl pageFromResources(const char* name)
{
    QStringList paths;
    // The order matters: the first path found wins, so the default language only serves if the
    // user's has no such file.
    for (const QString& language : {krt::i18n::uiLanguage(true), krt::i18n::defautLanguage()})
        paths << krt::i18n::getFilePaths({}, QString("resource/webdlg/") + name, language);
    return paths.isEmpty() ? QUrl() : QUrl::fromLocalFile(paths.first());
}

QUrl inSkinColors(QUrl page)
{
    if (KDrawHelper::isDarkSkin())
        page.setFragment("dark");
    return page;
}

} // namespace

QUrl networkErrorPage()
{
    // The file is looked up once, but the skin is checked on each call, on a copy.
    static const QUrl page = pageFromResources("error-net.html");
    return inSkinColors(page);
}

QUrl notFoundPage()
{
    static const QUrl page = pageFromResources("error-404.html");
    return inSkinColors(page);
}

bool isSamePage(const QUrl& a, const QUrl& b)
{
    // Two empty URLs would match, for example if no file was found.
    return !a.isEmpty() && a.matches(b, QUrl::RemoveQuery | QUrl::RemoveFragment);
}

bool isRetry(const QUrl& wanted, const QUrl& page)
{
    // "error-net.html?retry" is a retry of "error-net.html#dark", but "error-net.html" without the
    // query isn't.
    return wanted.query() == "retry" && isSamePage(wanted, page);
}

} // namespace corvane
