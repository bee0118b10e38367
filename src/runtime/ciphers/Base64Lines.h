#pragma once

#include <QByteArray>

// Returns Base64 in lines of 72 characters. Each line ends with a line feed, including the last one.
QByteArray toBase64Lines(const QByteArray& data);

// Decodes Base64 with or without line feeds. Other invalid characters are ignored.
QByteArray fromBase64Lines(const QByteArray& text);
