#pragma once

#include "platform/Export.h"

#include <QUrl>
#include <QVariantMap>

#include <functional>
#include <vector>

class ChosenPaths;
class QWidget;

namespace corvane {

// A condition that a page of another site must meet before it may call a function.
enum class PageCondition {
    None,
    Click,  // the user has clicked or pressed a key in the page within the last second
    Asked,  // the user agrees to the rule's question
    Seldom, // the page has made only few calls since the user's last click or key in the view
};

// A page's call for which the conditions are checked.
struct PageCall
{
    QString function; // with its namespace: "common.util.openUrl"
    QVariantMap parameters;
    QUrl page;
    QWidget* view = nullptr;
    const ChosenPaths* chosenPaths = nullptr; // null if the page can't choose any
    QString subject = {};                     // the user is asked separately for each subject
    // Called with the open question if the user can't be asked because of it. The open question is deleted
    // when it is answered.
    std::function<void(const QObject& question)> onBusyUser = {};
};

// A rule that lets pages of other sites call a function. Without a rule, only the suite's own pages can
// call it.
struct PageRule
{
    const char* function;
    PageCondition condition = PageCondition::None;
    // Returns whether the rule applies to the call. If null, the rule applies to every call.
    bool (*isFor)(const PageCall& call) = nullptr;
    // The question for PageCondition::Asked. %1 is replaced by the site, %2 by the call's subject.
    const char* question = nullptr;
};

// Returns whether a page of another site may make the call, by the rules of the library, of the function's
// namespace or of the object that the page calls. If the user must be asked, waits for the answer, so the
// page and its view may be deleted meanwhile. Writes refusals into the log. GUI thread only.
CORVANE_EXPORT bool mayStrangerCall(const PageCall& call, const std::vector<PageRule>& objectsRules = {});

// Returns whether links of the page may start all of the suite's programs, with any command.
CORVANE_EXPORT bool mayStartPrograms(const QUrl& page);
// Returns whether the page's link may be followed. Such a link can start one of the suite's programs. Writes
// refusals into the log.
CORVANE_EXPORT bool mayFollowLink(const QUrl& page, const QUrl& link);
// Returns whether a link that starts a program may be followed. The link can be in the page itself or in a
// frame of another site. If the user must be asked, waits for the answer, so the page and its view may be
// deleted meanwhile.
CORVANE_EXPORT bool mayPageOrFrameFollowLink(const QUrl& page, const QUrl& link, QWidget* view);

// Counts a question to the user by a page of another site, and returns whether the page may ask it. The limit
// is ten until the user's next input in the view, together with other calls that are counted.
CORVANE_PART_EXPORT bool mayAskUser(QWidget* view);

// Returns whether a page of another site, or a frame in any page, may read all files in the folder that the
// user has chosen for it. If the user must be asked, waits for the answer, so the page and its view may be
// deleted meanwhile.
CORVANE_EXPORT bool mayReadFolder(const QUrl& page, const QString& folder, QWidget* view);

// Returns the time at which the user last clicked or pressed a key in the view, in milliseconds of the steady
// clock, or 0 if the user hasn't yet.
CORVANE_EXPORT qint64 lastInputIn(QWidget* view);

// Returns the result that a page gets if it isn't allowed to call the function.
CORVANE_EXPORT QVariantMap refusalOf(const QString& function);

// Returns an event's data as pages of other sites get it: without data that only the suite's own pages may
// request.
CORVANE_PART_EXPORT QString eventForStranger(const QString& event, const QString& data);

// Returns the rules for the library's own functions.
CORVANE_EXPORT std::vector<PageRule> pageRules();

} // namespace corvane
