#include "core/KMultiLangHelper.h"

#include "platform/krt/i18n.h"
#include "platform/krt/product.h"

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

} // namespace corvane::KMultiLangHelper
