#pragma once

#include "platform/Export.h"

#include <QTextDocument>

// Loads a resource of a rich text. Allows resources of the text itself or of the program, and ordinary files
// of up to 64 MB. Returns an empty one for others, because texts contain file names, user names and pasted
// text, and loading "<img src=/dev/zero>" would never end.
CORVANE_PART_EXPORT QVariant safeTextResource(int type, const QUrl& address);

// A text document that loads its resources with safeTextResource().
class SafeTextDocument : public QTextDocument
{
public:
    using QTextDocument::QTextDocument;

protected:
    QVariant loadResource(int type, const QUrl& address) override { return safeTextResource(type, address); }
};

// Returns the text without its formatting.
QString plainTextOf(const QString& richText);
