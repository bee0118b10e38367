#pragma once

#include <QByteArray>

// Base64 text in lines of 72 characters, each ended by a line feed, the last one too.
QByteArray toBase64Lines(const QByteArray& data);

// Reads Base64 text with or without line feeds; any other character that doesn't belong there is skipped.
QByteArray fromBase64Lines(const QByteArray& text);
