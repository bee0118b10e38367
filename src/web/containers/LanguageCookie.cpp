/*
 * Tells web pages the language of the user interface through a cookie named "lang". Both functions
 * do nothing while the multi-language switch is off; otherwise `view` must not be null.
 */
#include "web/containers/LanguageCookie.h"

#include "platform/krt/i18n.h"
#include "platform/krt/product.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/domains/UrlDomains.h"
#include "web/containers/KxWebViewContainer.h"

namespace corvane::KMultiLangHelper {

void setLangCookie(KxWebViewContainer* view, const QString& url)
{
    if (!krt::product::isEnableMultiLang())
        return;
    // Only the separator between the parts of the language name changes, from the locale form to
    // the one that the cookie uses.
    const QString language =
        krt::i18n::uiLanguage(true).replace(krt::locale::nameSeparator(), krt::lang::nameSeparator());
    QNetworkCookie cookie("lang", language.toUtf8());
    cookie.setDomain(getDomainFromUrl(url));
    cookie.setPath("/");
    // Deleting must come first, because afterwards it would remove the new cookie.
    view->deleteCookie(url, "lang", {});
    view->setCookie(url, cookie, {});
}

void setLangCookies(KxWebViewContainer* view, const QString& url)
{
    if (!krt::product::isEnableMultiLang())
        return;
    setLangCookie(view, url);
    const kacctoutsdk::KAccountSdkProxy* const account = accountSdk();
    // Without an account object or service, only the page itself gets the cookie.
    if (kacctoutsdk::IAccountService* const service = account ? account->getAccountService() : nullptr) {
        for (const QString& address : service->webAddresses())
            setLangCookie(view, address);
    }
}

} // namespace corvane::KMultiLangHelper
