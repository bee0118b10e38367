#pragma once

// Whether a call's parameters are ones that a page of another site may use. The rules in PageConditions.cpp
// name these functions.
namespace corvane {

struct PageCall;

// Addresses.
bool opensWebPages(const PageCall& call);
bool opensWebPageOrMail(const PageCall& call);

// "common.opensdk".
bool signsIn(const PageCall& call);
bool signsOut(const PageCall& call);
bool purchases(const PageCall& call);
bool redirectsToItself(const PageCall& call);

// Files, which the user must have chosen for the page's site.
bool usesChosenPath(const PageCall& call);
bool readsChosenFile(const PageCall& call);

// Launchers on the desktop that open a page of the calling page's site.
bool namesOwnLauncher(const PageCall& call);
bool makesOwnLauncher(const PageCall& call);

// The rest.
bool hasNoArguments(const PageCall& call);
bool hasNoPath(const PageCall& call);
bool leavesFullScreen(const PageCall& call);
bool copiesTextOrPictures(const PageCall& call);

} // namespace corvane
