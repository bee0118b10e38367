#pragma once

#include "Export.h"
#include "PageOwner.h"

#include <QElapsedTimer>
#include <QWebEngineFullScreenRequest>
#include <QWebEnginePage>
#include <QWebEngineScript>

#include <memory>

namespace webengine {

class Profile;

// A page whose owner decides on its requests. Addresses are those that were requested, even if this program
// responds in place of the server.
class WEBENGINE_EXPORT Page : public QWebEnginePage
{
    Q_OBJECT
public:
    // If `owner` is null, the defaults apply until setOwner() is called.
    Page(std::shared_ptr<Profile> profile, PageOwner* owner);
    ~Page() override;

    // Deletes all pages. Call before the engine ends.
    static void deleteAll();
    // Returns the page with the ID, or null if it has been deleted.
    static Page* find(int id);
    // Returns the page's ID, which is never reused.
    int id() const;
    PageOwner& owner() const;
    // Sets the owner. If it is null, the defaults apply.
    void setOwner(PageOwner* owner);
    const std::shared_ptr<Profile>& profile() const;
    // The zoom level is 0 if a CSS pixel is a design pixel. Each step of 1 enlarges the page by 20 %.
    void setZoomLevel(double level);
    double zoomLevel() const;
    // Sets whether local pages can read from all servers. This applies only to trusted pages, and to pages in
    // folders from which the program itself has loaded pages.
    void setReadsServers(bool on);

    QUrl address() const;
    QString shownTitle() const;
    // Loads an address for the program. If the user meanwhile follows a link to another program, the engine
    // cancels the load, so this starts it again.
    void loadForProgram(const QUrl& address);
    // Call before the program loads an address. For another place on the same page, the engine doesn't load
    // the page again.
    void expect(const QUrl& address);
    // Returns whether the last address that was passed to expect() is another place on the same page. The
    // next call returns false.
    bool takeExpectedPlace();
    // Returns the address from which this program itself can load the resource that the page has at
    // `address`.
    QUrl reachable(const QUrl& address) const;
    // Adds a script that runs in every page loaded from now on, by default before the page's own scripts.
    void addStartScript(const QString& name, const QString& script,
                        quint32 world = QWebEngineScript::MainWorld,
                        QWebEngineScript::InjectionPoint time = QWebEngineScript::DocumentCreation);
    // Returns the key for scripts that call the owner. A script waits for a result with prompt(key +
    // function, argument), and sends a message with console.debug(key + name + ' ' + argument). Scripts of
    // the page can't know the key.
    static const QString& callKey();
    // Deletes the page when none of its calls is running any more.
    void leave();
    // Call when the user has clicked or typed in the page.
    void noteUser();
    // Returns whether the user may be asked for a right of the page, such as the camera, and counts the
    // question. After many refusals, the page must wait until the user clicks or types in it.
    bool mayAskForRight();
    // Call when the page gets a right.
    void noteGrantedRight();

Q_SIGNALS:
    // Emitted when the page has got the full screen or has left it.
    void fullScreenChanged(bool on);
    // Emitted when the main frame has been loaded, with the server's status.
    void loaded(int httpStatus);
    // Emitted when the main frame couldn't be loaded. `code` is the engine's error code, below 0.
    void failed(int code, const QString& text, const QUrl& url);
    // Emitted when loading has ended, but the page has stayed because no new one was loaded.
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
    // Keeps the page from being deleted while a script waits for a result.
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
    void allowWindows(bool on);
    void changeFullScreen(QWebEngineFullScreenRequest request);
    void signInToProxy(const QUrl& url, QAuthenticator* authenticator, const QString& host);
    QList<QUrl> askers(bool isMainFrame) const;
    QUrl arrivedAddress() const;
    bool mayFrame(const QUrl& url) const;
    void limitReading(const PageOwner::Navigation& next);
    void goTo(const PageOwner::Navigation& next, bool isServersRedirect);
    void onLoadingChanged();
    void onLoadFinished(bool isFine);
    void endRedirects();
    void findStatus();

    // The state of the messages and windows of a page. The pages that it opens share it, because they could
    // continue in its place.
    struct Dialogs
    {
        int count = 0;        // messages since the user last used one of the pages
        int windowCount = 0;  // windows since the user last used one of the pages
        int refusalCount = 0; // requests for rights since the user's last action or the last granted one
        bool isSilent = false;
        QElapsedTimer sinceUser;
    };

    struct Private;
    std::unique_ptr<Private> d;
    std::shared_ptr<Dialogs> m_dialogs = std::make_shared<Dialogs>();
};

} // namespace webengine
