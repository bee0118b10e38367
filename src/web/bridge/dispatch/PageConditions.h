#pragma once

#include "platform/Export.h"

#include <QUrl>
#include <QVariantMap>

#include <vector>

class ChosenPaths;
class QWidget;

namespace corvane {

// A condition that a page of another site must meet before it may call a function.
enum class PageCondition {
    None,
    Click, // the user has clicked or pressed a key in the page within the last second
    Asked, // the user agrees to the rule's question
};

// One call of a page, as the conditions see it.
struct PageCall
{
    QString function; // with its namespace: "common.util.openUrl"
    QVariantMap parameters;
    QUrl page;
    QWidget* view = nullptr;
    const ChosenPaths* chosenPaths = nullptr; // null if the page can't choose any
};

// Lets pages of other sites call a function. A function without a rule is for the suite's own pages only.
struct PageRule
{
    const char* function;
    PageCondition condition = PageCondition::None;
    // Returns whether the rule is for this call. Null is for every call.
    bool (*isFor)(const PageCall& call) = nullptr;
    // For PageCondition::Asked: the question, in which %1 is the site.
    const char* question = nullptr;
};

// Returns whether a page of another site may make the call. If the user must be asked, waits for the answer,
// so the page and its view may be deleted meanwhile. Writes refusals into the log. GUI thread only.
CORVANE_EXPORT bool mayStrangerCall(const PageCall& call);

// Returns whether a page may lead to the address, which may start one of the suite's programs. Writes
// refusals into the log.
CORVANE_EXPORT bool mayFollowLink(const QUrl& page, const QUrl& link);

// Returns what a page is told if it may not call the function.
CORVANE_EXPORT QVariantMap refusalOf(const QString& function);

// Returns an event's data as pages of other sites get it: without what only the suite's own pages may ask
// for.
QString eventForStranger(const QString& event, const QString& data);

// Returns the library's own rules, by which pages of other sites call its functions.
CORVANE_EXPORT std::vector<PageRule> pageRules();

} // namespace corvane
