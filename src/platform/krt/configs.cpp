#include "platform/krt/configs.h"

#include "platform/krt/product.h"

namespace krt::configs {

QString getString(const QString& key, int)
{
    return product::value("Texts", key).toString();
}

} // namespace krt::configs
