#pragma once

#include "platform/Export.h"

#include <QUrl>

namespace corvane {

// The text as a script writes it, with its quotation marks: whatever it holds, it stays a text.
CORVANE_EXPORT QString javaScriptLiteral(const QString& text);

// Returns a script that runs the statements only in pages of that page's site, whatever its scripts have
// changed. The address is as scripts see it. If it is empty, the statements run everywhere.
CORVANE_EXPORT QString onlyOnSite(const QUrl& page, const QString& statements);

// With it a page gives way to another one that takes its place in the history. Empty when the page can't go
// there by itself, as from the web to a file of this machine.
CORVANE_EXPORT QString replacePageScript(const QUrl& page, const QString& url);

} // namespace corvane
