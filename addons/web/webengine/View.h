#pragma once

#include "Export.h"

#include <QWidget>

class QWebEngineView;

namespace webengine {

class Page;

// The widget that shows a page, and what the user does in it. It owns the page.
class WEBENGINE_EXPORT View : public QWidget
{
    Q_OBJECT
public:
    struct Key
    {
        int type = 0; // 0 press, 2 release
        int modifiers = 0;
        int code = 0;
    };

    View(Page* page, QWidget* parent);
    ~View() override;

    Page* page() const { return m_page; }
    void load(const QUrl& url);

Q_SIGNALS:
    // Before the page gets it; who takes the key sets isTaken.
    void keyComes(const webengine::View::Key& key, bool& isTaken);
    // The page had no use for it.
    void keyLeft(const webengine::View::Key& key);
    void filesDraggedIn(const QStringList& files, bool& isRefused);
    void menuWanted(const QPoint& position, bool& isTaken);

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void watch(QObject* child);
    void updateFocusProxy();
    void showMenu(const QPoint& position);
    void noteUser();

    Page* const m_page;
    QWebEngineView* const m_view;
};

} // namespace webengine
