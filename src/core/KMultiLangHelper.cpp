#include "core/KMultiLangHelper.h"

#include "core/UrlDomains.h"
#include "platform/krt/i18n.h"
#include "platform/krt/product.h"
#include "web/containers/KxWebViewContainer.h"

namespace corvane::KMultiLangHelper {

QString getI18nValueByLang(const QJsonObject& object, const QString& key)
{
    QString text;
    if (krt::product::isEnableMultiLang())
        text = object[key + "_i18n"].toObject()[krt::i18n::uiLanguage(true)].toString();
    return text.isEmpty() ? object[key].toString() : text;
}

bool isNeedAdjustLayout()
{
    return krt::KMultiLang::isNeedAdjustLayout();
}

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
