/*
 * Converts inputs between Qt's values and script variants, and resolves them as paths. Conversions
 * must be stable after the first round, and the argument helpers must agree with the type of the
 * converted value. A violated rule aborts the run.
 */
#include "web/bridge/values/KJSApiUtil.h"

#include <QDir>
#include <QJsonDocument>
#include <QJsonObject>

#include <cstdlib>

namespace {

void require(bool condition)
{
    if (!condition)
        std::abort();
}

QVariant thereAndBack(const QVariant& value)
{
    const KJSVariant converted = KJSApiUtil::ConvertQVariantToJSVariant(value);
    return KJSApiUtil::ConvertJSVariantToQVariant(&converted);
}

// Converts the text twice. The first conversion replaces values that pages don't have; the second one must
// change nothing.
void convert(const QByteArray& text)
{
    // Text that isn't valid JSON gives a null value, which takes the same way.
    const QVariant values = thereAndBack(QJsonDocument::fromJson(text).toVariant());
    require(thereAndBack(values) == values);
    KJSVariant argument = KJSApiUtil::ConvertQVariantToJSVariant(values);
    KJSVariant error;
    require(KJSApiUtil::isJsonArgs({1, &argument}, error) == (values.type() == QVariant::Map));
    // For a value that isn't a list, toList is empty, so no arguments may come back: [1,2] must
    // give 2 and {"a":1} must give 0.
    require(KJSApiUtil::getArgList(argument, error).size() == std::size_t(values.toList().size()));
}

void resolve(const QString& path)
{
    KJSVariant error;
    const QString absolute = KJSApiUtil::handleCustomePath(path, error);
    // A refused path must come with an error text.
    require(absolute.isEmpty() ? error.type == VT_BSTR : QDir::isAbsolutePath(absolute));
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uchar* data, std::size_t size)
{
    const QByteArray input(reinterpret_cast<const char*>(data), int(size));
    convert(input);
    resolve(QString::fromUtf8(input));
    return 0;
}
