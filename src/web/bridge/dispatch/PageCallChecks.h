#pragma once

#include "platform/Export.h"

namespace corvane {

struct PageCall;

// Returns whether the call opens http and https addresses only.
bool opensWebPages(const PageCall& call);
// Returns whether the call opens a web page, or an e-mail without attached files.
bool opensWebPageOrMail(const PageCall& call);

// Returns whether the call is from one of the suite's own pages, or from another site's frame in such a page.
bool comesFromOwnPage(const PageCall& call);

// Returns whether the address opens an e-mail without attached files.
bool opensMail(const PageCall& call);
// Returns whether the address isn't for e-mails.
bool opensNoMail(const PageCall& call);

// Returns whether the address only opens a document in a program of the suite.
bool opensDocument(const PageCall& call);

// Returns whether the call asks the open platform to sign the user in.
bool signsIn(const PageCall& call);
// Returns whether the call asks the open platform to sign the user out.
bool signsOut(const PageCall& call);
// Returns whether the call asks the open platform for a purchase.
bool purchases(const PageCall& call);
// Returns whether the platform's answer would go to the host of the calling page.
bool redirectsToItself(const PageCall& call);

// Returns whether the user has chosen the path for the page's site, to read or to write.
bool usesChosenPath(const PageCall& call);
// Returns whether the user has chosen the path for the page's site, and it isn't a program. Desktops
// recognise programs by their content, too.
bool opensChosenDocument(const PageCall& call);
// Returns whether the user has chosen the file for the page's site to read.
bool readsChosenFile(const PageCall& call);

// Returns whether the named launcher opens a page of the calling page's site.
bool namesOwnLauncher(const PageCall& call);
// Returns whether the new launcher would open a page of the calling page's site, and wouldn't replace another
// site's launcher.
CORVANE_PART_EXPORT bool makesOwnLauncher(const PageCall& call);

// Returns whether the call's lists are short enough for the program to look up each element.
bool hasFewNames(const PageCall& call);

// Returns whether the page isn't in a main window, where the user works on documents.
bool isOutsideMainWindow(const PageCall& call);

// Returns whether the call shows the window's close button, or the user can use the program's other windows
// without closing this one.
bool leavesProgramUsable(const PageCall& call);

bool hasNoArguments(const PageCall& call);
bool hasNoPath(const PageCall& call);
bool leavesFullScreen(const PageCall& call);
bool copiesTextOrPictures(const PageCall& call);

} // namespace corvane
