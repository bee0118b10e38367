#pragma once

#include "platform/Export.h"

#include <QByteArray>

// Encodes the record of a program's start for a URL: encrypted, with check bytes in it. The statistics server
// has the same key. Returns an empty array if `record` is empty.
CORVANE_EXPORT QByteArray encodeLifeRecord(const QByteArray& record, const QByteArray& key, quint8 format);

// Returns the key of 16 bytes that is derived from `text`.
CORVANE_TEST_EXPORT QByteArray lifeRecordKey(const QByteArray& text);

// Encodes a number below 2^31 in as few bytes as possible. The upper bits of the first byte contain the
// number of following bytes.
CORVANE_TEST_EXPORT QByteArray prefixCoded(quint32 number);

// Converts up to 16 bytes from hexadecimal digits, which can contain hyphens. Missing bytes are 0.
CORVANE_EXPORT QByteArray hexToBytes(const QString& digits);
