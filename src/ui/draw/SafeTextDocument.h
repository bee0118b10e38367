#pragma once

#include <QTextDocument>

// What a text may load: what it carries itself, the program's own resources, and ordinary files of a few MB.
// Texts hold names of files and people, and what was pasted: "<img src=/dev/zero>" would never end. Another
// picture is an empty one.
QVariant safeTextResource(int type, const QUrl& address);

class SafeTextDocument : public QTextDocument
{
public:
    using QTextDocument::QTextDocument;

protected:
    QVariant loadResource(int type, const QUrl& address) override { return safeTextResource(type, address); }
};

// What a text with formats says.
QString plainTextOf(const QString& richText);
