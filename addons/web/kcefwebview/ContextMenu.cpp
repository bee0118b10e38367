/*
 * Builds a menu model from the engine's standard menu, lets the host change it, and shows it
 * unless the host takes over. The signal beforeContextMenu comes before runContextMenu, and the
 * view is checked after each because a receiver may delete it. A choice goes to the host first,
 * and to the page only if the host hasn't handled it.
 */
#include "ContextMenu.h"

#include "web/engine/KxWebViewWidget.h"
#include "webengine/Page.h"

#include <QMenu>
#include <QPointer>

#include <memory>

namespace {

// Compares pointers, since the page returns the same action object for the same command. An action
// that isn't one of the page's own gives NoWebAction.
int commandOf(const QWebEnginePage& page, const QAction* action)
{
    for (int command = 0; command < QWebEnginePage::WebActionCount; ++command) {
        if (page.action(QWebEnginePage::WebAction(command)) == action)
            return command;
    }
    return QWebEnginePage::NoWebAction;
}

KxWebViewContextModel engineMenu(QWebEnginePage& page)
{
    KxWebViewContextModel model;
    const std::unique_ptr<QMenu> menu(page.createStandardContextMenu());
    if (!menu)
        return model;
    for (const QAction* action : menu->actions()) {
        const int command = commandOf(page, action);
        // A separator has no command, so it must be tested first or it would be dropped. Its 0
        // isn't used as a command: showContextMenu() recognizes separators by their empty text.
        if (action->isSeparator())
            model.entries.append({0, {}, true});
        else if (command != QWebEnginePage::NoWebAction)
            model.entries.append({command, action->text(), action->isEnabled()});
    }
    return model;
}

} // namespace

void showContextMenu(KxWebViewWidget& view, webengine::Page& page, const IJSApiCefClient::MenuPlace& place)
{
    const KxWebViewContextParams parameters = {place.position,     place.linkUrl,
                                               place.mediaUrl,     page.address().toString(),
                                               place.selectedText, place.isEditable};
    const QPointer<KxWebViewWidget> shownView = &view;
    const QPointer<QWebEnginePage> shownPage = &page;
    const auto choose = [=](int command) {
        // A negative command, such as NoWebAction, counts as handled and does nothing. Numbers
        // from WebActionCount on are the host's, so the page isn't asked to run them.
        bool isHandled = command < 0;
        if (!isHandled && shownView)
            Q_EMIT shownView->contextMenuCommand(parameters, command, 0, isHandled);
        if (!isHandled && shownPage && command < QWebEnginePage::WebActionCount)
            shownPage->triggerAction(QWebEnginePage::WebAction(command));
    };

    KxWebViewContextModel model = engineMenu(page);
    Q_EMIT view.beforeContextMenu(parameters, model);
    if (!shownView || model.entries.isEmpty())
        return;
    KxWebViewContextCallback callback = choose;
    Q_EMIT view.runContextMenu(parameters, model, callback);
    // An emptied callback means that the built-in menu isn't wanted.
    if (!shownView || !callback)
        return;
    auto menu = new QMenu(&view);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    for (const KxWebViewContextModel::Entry& entry : std::as_const(model.entries)) {
        if (entry.text.isEmpty()) {
            menu->addSeparator();
            continue;
        }
        QAction* action = menu->addAction(entry.text);
        action->setEnabled(entry.isEnabled);
        QObject::connect(action, &QAction::triggered, [choose, command = entry.command] { choose(command); });
    }
    // Returns before the user chooses, so `choose` holds guarded pointers and copies instead of
    // references.
    menu->popup(view.mapToGlobal(place.position));
}
