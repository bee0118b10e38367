#pragma once

#include "Export.h"
#include "PageOwner.h"

#include <QElapsedTimer>
#include <QWebEnginePage>
#include <QWebEngineScript>

#include <memory>

namespace webengine {

class Profile;

// A page with what its owner decides. Addresses are those that were asked for, also where this program
// answers in place of a server.
class WEBENGINE_EXPORT Page : public QWebEnginePage
{
    Q_OBJECT
public:
    // Null: nobody decides for it yet.
    Page(std::shared_ptr<Profile> profile, PageOwner* owner);
    ~Page() override;

    // Before the engine ends.
    static void deleteAll();
    // Null when the page is gone.
    static Page* find(int id);
    // Never used again for another page.
    int id() const;
    PageOwner& owner() const;
    // Null: nobody decides for it any more.
    void setOwner(PageOwner* owner);
    const std::shared_ptr<Profile>& profile() const;

    QUrl address() const;
    QString shownTitle() const;
    // Before the program sends it there. The engine doesn't load a page again for another place on it.
    void expect(const QUrl& address);
    // Whether it was such a place that was expected. Asked once.
    bool takeExpectedPlace();
    // Where this program itself can fetch what the page has under the address.
    QUrl reachable(const QUrl& address) const;
    // Runs in every page that is loaded from now on, before the page's own scripts or at another time.
    void addStartScript(const QString& name, const QString& script,
                        quint32 world = QWebEngineScript::MainWorld,
                        QWebEngineScript::InjectionPoint time = QWebEngineScript::DocumentCreation);
    // A script calls the owner with prompt(key + function, argument), and waits for the answer. Other scripts
    // can't know the key. With console.debug(key + news + ' ' + argument) it tells something and goes on.
    static const QString& callKey();
    // Deletes the page when nothing of it runs any more.
    void leave();
    // The user has done something in the page.
    void noteUser();

Q_SIGNALS:
    // The main frame is there, with the server's status.
    void loaded(int httpStatus);
    // It isn't; the codes are the engine's own, below 0.
    void failed(int code, const QString& text, const QUrl& url);
    // The page is the old one: nobody wanted the new one.
    void stayed();

protected:
    bool acceptNavigationRequest(const QUrl& url, NavigationType type, bool isMainFrame) override;
    QWebEnginePage* createWindow(WebWindowType type) override;
    bool certificateError(const QWebEngineCertificateError& error) override;
    void javaScriptConsoleMessage(JavaScriptConsoleMessageLevel level, const QString& message, int line,
                                  const QString& source) override;
    QStringList chooseFiles(FileSelectionMode mode, const QStringList& oldFiles,
                            const QStringList& types) override;
    void javaScriptAlert(const QUrl& origin, const QString& message) override;
    bool javaScriptConfirm(const QUrl& origin, const QString& message) override;
    bool javaScriptPrompt(const QUrl& origin, const QString& message, const QString& defaultText,
                          QString* result) override;

private:
    // While one lives, a script waits for an answer, and the page stays.
    class Waiting
    {
    public:
        explicit Waiting(Page& page);
        ~Waiting();

    private:
        Page& m_page;
    };

    bool askForText(const QUrl& origin, const QString& message, const QString& defaultText, QString* text);
    QString whoAsks(const QUrl& origin) const;
    void offerSilence(const QUrl& origin);
    void onLoadFinished(bool isFine);
    void findStatus();

    // Of a page and those that it opens, which else would go on in its place.
    struct Dialogs
    {
        int count = 0;       // since the user has last done something in one of them
        int windowCount = 0; // likewise
        bool isSilent = false;
        QElapsedTimer sinceUser;
    };

    struct Private;
    std::unique_ptr<Private> d;
    std::shared_ptr<Dialogs> m_dialogs = std::make_shared<Dialogs>();
};

} // namespace webengine
