#pragma once

#include "platform/Export.h"

#include <QString>

class QUrl;

// How far pages are trusted. Whoever lets a page do something asks here and never works it out again.
namespace corvane {

// The suite's own schemes, in any case.
CORVANE_EXPORT bool isTrustedScheme(const QString& scheme);
// Whether the file lies where the suite keeps its programs, add-ons and data. Links and ".." lead where they
// really lead.
CORVANE_EXPORT bool isTrustedLocalPath(const QString& path);
// The suite's own pages: those of its schemes, its folders and its servers.
CORVANE_EXPORT bool isTrustedPage(const QUrl& page);

// Pages of one site share what the engine keeps for it. Pages without a host are sites of their own.
QString siteOf(const QUrl& page);
// Returns whether the page that is shown now may get what another one has asked for. If asking is empty, the
// program itself has asked, and every page may.
CORVANE_EXPORT bool mayHear(const QUrl& shown, const QUrl& asking);

} // namespace corvane
