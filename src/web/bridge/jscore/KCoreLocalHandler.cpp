#include "web/bridge/jscore/KCoreLocalHandler.h"

#include "core/JSCoreEvent.h"
#include "core/KCoreApplication.h"
#include "platform/krt/i18n.h"
#include "web/bridge/dispatch/PageQuestion.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IMAVJSCore.h"
#include "web/engine/host/JSCoreEventArgs.h"

#include <QMessageBox>
#include <QPointer>
#include <QPushButton>
#include <QThread>
#include <QUrl>

namespace {

QString tr(const char* text)
{
    return krt::kCachedTr("KCoreLocalHandler", text);
}

// Returns the window that shows the calling page, or null.
QWidget* windowOf(const JSContextEnv& caller)
{
    IJSBrowserInfo* const browser = corvane::browserInfo(caller.browserId);
    QWidget* const page = browser ? corvane::GetBrowserHandle(browser->GetBrowser()) : nullptr;
    return page ? page->window() : nullptr;
}

class PostedEvent : public JSCoreEvent
{
public:
    explicit PostedEvent(const JSCoreEventArgs& arguments)
        : m_arguments(arguments)
    {}

    bool run() override
    {
        IMAVJSCore* const core =
            corvane::application() ? corvane::application()->GetJSCoreService() : nullptr;
        if (core)
            core->DispatchEvent(m_arguments);
        return core;
    }

private:
    const JSCoreEventArgs m_arguments;
};

// Shows the message box and returns whether it was closed with the button agreement. The parent, and the box
// with it, can be deleted while the box is open.
bool ask(const QPointer<QMessageBox>& box, const QAbstractButton* agreement)
{
    box->exec();
    const bool isAgreed = box && box->clickedButton() == agreement;
    delete box;
    return isAgreed;
}

} // namespace

bool KCoreLocalHandler::ShowMessageBox(const JSContextEnv& caller, const QString& text,
                                       KJCMessageBoxType type, bool)
{
    QWidget* parent = corvane::application() ? corvane::application()->_getDialogParent() : nullptr;
    if (!parent)
        parent = windowOf(caller);
    switch (type) {
    case KJCMessageBox_Warning:
        ask(new QMessageBox(QMessageBox::Warning, tr("alert"), text, QMessageBox::Ok, parent), nullptr);
        return true;
    case KJCMessageBox_Information: {
        auto* const box = new QMessageBox(QMessageBox::Information, tr("alert"), text,
                                          QMessageBox::Ok | QMessageBox::Cancel, parent);
        box->setDefaultButton(QMessageBox::Ok);
        return ask(box, box->button(QMessageBox::Ok));
    }
    case KJCMessageBox_Question: {
        const QString title = parent ? parent->windowTitle() : QString();
        auto* const box = new corvane::PageQuestion(title, text, parent);
        box->setInformativeText(
            corvane::siteForUser(corvane::pageOf(corvane::browserInfo(caller.browserId))));
        QPushButton* const yes = box->addButton(tr("是"), QMessageBox::YesRole);
        box->addButton(tr("否"), QMessageBox::NoRole);
        box->setDefaultButton(yes);
        return ask(box, yes);
    }
    }
    return true;
}

bool KCoreLocalHandler::PostJSCoreEvent(const JSCoreEventArgs& event)
{
    if (!corvane::application())
        return false;
    QCoreApplication::postEvent(corvane::application(), new PostedEvent(event));
    return true;
}

bool KCoreLocalHandler::InMainThread()
{
    return corvane::application() && QThread::currentThread() == corvane::application()->thread();
}
