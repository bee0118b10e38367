#pragma once

#include "Export.h"

#include <QVariant>
#include <QWidget>

class QWebEngineView;

namespace webengine {

class Page;

// The widget that shows a page and reports the user's input. Owns the page.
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
    // Emitted before the page gets the key. Set isTaken to true to withhold it.
    void keyComes(const webengine::View::Key& key, bool& isTaken);
    // Emitted when the page hasn't used the key.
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
    bool mayShowColors(const QObject* dialog);
    bool hasOpenList() const;
    void passOn(QKeyEvent& event);

    Page* const m_page;
    QWebEngineView* const m_view;
    QVariant m_colorInput; // the user's last input before a color dialog
    int m_colorDialogs = 0;
    bool m_hadOpenList = false; // whether hasOpenList() was true when the user last pressed a key
};

} // namespace webengine
