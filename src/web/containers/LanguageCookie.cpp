#include "web/containers/LanguageCookie.h"

#include "platform/krt/i18n.h"
#include "platform/krt/product.h"
#include "services/domains/UrlDomains.h"
#include "web/containers/KxWebViewContainer.h"

namespace corvane::KMultiLangHelper {

void setLangCookie(KxWebViewContainer* view, const QString& url)
{
    if (!krt::product::isEnableMultiLang())
        return;
    const QString language =
        krt::i18n::uiLanguage(true).replace(krt::locale::nameSeparator(), krt::lang::nameSeparator());
    QNetworkCookie cookie("lang", language.toUtf8());
    cookie.setDomain(getDomainFromUrl(url));
    cookie.setPath("/");
    view->deleteCookie(url, "lang", {});
    view->setCookie(url, cookie, {});
}

} // namespace corvane::KMultiLangHelper
