/*
 * Gives each reason for a missing web page its text and icon, and settles whether a notice takes
 * the keyboard focus. Texts and icons are looked up apart from the widgets, so a notice can change
 * its reason without being rebuilt.
 */
#include "web/engine/standins/PageFailure.h"

#include "platform/Processes.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/draw/Scaling.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QCoreApplication>
#include <QWidget>

PageFailure engineFailure()
{
    return platform::isAdministrator() ? PageFailure::Administrator : PageFailure::Engine;
}

QString pageFailureText(PageFailure failure)
{
    // The first argument of translate() is the context of the translation. A text is translated
    // only if both its context and its wording match the catalogue, so changing either here loses
    // the translation.
    switch (failure) {
    case PageFailure::Network:
        return QCoreApplication::translate("KCefViewFailedPage", "Network exception, page loading failed.");
    case PageFailure::PageEnded:
        return QCoreApplication::translate("PageFailure", "The page has stopped working.");
    case PageFailure::Engine:
        return QCoreApplication::translate("KCefBrowserExceptionView",
                                           "browser host is exception, please refresh");
    case PageFailure::Administrator:
        return QCoreApplication::translate(
            "PageFailure", "Web pages can't be shown to the administrator (root). Sign in as another user.");
    case PageFailure::Server:
        return QCoreApplication::translate("PageFailure", "The website reports an error. Try again later.");
    }
    // Reached only by a value outside the enumeration. As the switch has no default, compilers can
    // warn when a new reason isn't handled.
    return {};
}

NuvoIconWidget* createPageFailurePicture()
{
    auto* const picture = new NuvoIconWidget;
    picture->setIconSize(Scaling::dpiScaledSize(100, 100));
    picture->setAdaptToFontScaling(false);
    return picture;
}

QIcon pageFailureIcon(PageFailure failure)
{
    const bool isNetwork = failure == PageFailure::Network;
    return KDrawHelper::loadIcon(isNetwork ? "placeholder_nointernet" : "placeholder_pageended");
}

void takeFocusOfPage(const QWidget* standIn, QWidget* button)
{
    // If the page's process has ended, the widget that had the focus may have been deleted.
    const QWidget* const focused = standIn->window()->focusWidget();
    // Focus within the notice's parent counts as the page's. Focus elsewhere in the window, for
    // example in a search field beside the page, is left where it is, so that the user's typing
    // isn't interrupted.
    const QWidget* const place = standIn->parentWidget();
    if (!focused || (place && place->isAncestorOf(focused)))
        button->setFocus();
}
