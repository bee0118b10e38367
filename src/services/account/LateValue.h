#pragma once

#include <QVariant>

namespace kacctoutsdk {

// A value that the account add-on gets when it starts, and that is only computed when the add-on reads it.
// Otherwise, each program would wait at its start for values that may not be needed.
template<typename Result>
struct LateValue
{
    Result (*compute)();
};

// Returns a variant that converts to the result of compute, or to its bytes in UTF-8, which add-ons send as
// headers. compute is called for each conversion, on any thread.
template<typename Result>
QVariant late(Result (*compute)())
{
    using Late = LateValue<Result>;
    static const bool isConvertible =
        QMetaType::registerConverter<Late, Result>([](const Late& value) { return value.compute(); }) &&
        QMetaType::registerConverter<Late, QByteArray>(
            [](const Late& value) { return QVariant(value.compute()).toByteArray(); });
    Q_ASSERT(isConvertible);
    return QVariant::fromValue(Late{compute});
}

} // namespace kacctoutsdk

Q_DECLARE_METATYPE(kacctoutsdk::LateValue<QString>)
Q_DECLARE_METATYPE(kacctoutsdk::LateValue<QVariantMap>)
