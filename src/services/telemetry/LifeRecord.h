#pragma once

#include "platform/Export.h"

#include <QByteArray>

// How the record of a program's start travels: enciphered, with check bytes hidden in it, as text for an
// address. The statistics server knows the same key.

// Empty for an empty record.
CORVANE_EXPORT QByteArray encodeLifeRecord(const QByteArray& record, const QByteArray& key, quint8 format);

// The key of 16 bytes that a text stands for.
CORVANE_TEST_EXPORT QByteArray lifeRecordKey(const QByteArray& text);

// Numbers below 2^31 in as few bytes as they need; the first one's upper bits tell how many follow.
CORVANE_TEST_EXPORT QByteArray prefixCoded(quint32 number);

// Up to 16 bytes from hexadecimal digits and hyphens, filled up with zeros.
CORVANE_EXPORT QByteArray hexToBytes(const QString& digits);
