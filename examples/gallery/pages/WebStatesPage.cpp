#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoProgressRingGroup.h"
#include "ui/controls/NuvoWaitingWidget.h"
#include "ui/draw/DesignPixels.h"
#include "web/containers/KCefLoadingProgressDlg.h"
#include "web/containers/webwidget/KSvgSkeletonWidget.h"
#include "web/engine/standins/KCefBrowserExceptionView.h"
#include "web/engine/standins/KCefCacheLoadingWidget.h"
#include "web/engine/standins/KCefLoadingProgressDlgBase.h"
#include "web/engine/standins/KCefViewFailedPage.h"
#include "web/engine/standins/KCefViewLoadingPage.h"

#include <QEvent>
#include <QGridLayout>
#include <QLabel>
#include <QPropertyAnimation>
#include <QVBoxLayout>

// Shows what replaces a web page while it is loading or if it can't be shown.

namespace {

QWidget* titled(const QString& title, QWidget* page, const QSize& size)
{
    page->setMinimumSize(Scaling::dpiScaledSize(size));
    return group(title, {page});
}

// Makes images of the page wait until the delayed ring is visible.
class RingWatcher : public QObject
{
public:
    RingWatcher(QWidget* page, const QWidget* loading)
        : QObject(page)
    {
        page->setProperty("isBusy", true);
        loading->findChild<NuvoProgressRingGroup*>()->installEventFilter(this);
    }

    bool eventFilter(QObject*, QEvent* event) override
    {
        if (event->type() == QEvent::Show || event->type() == QEvent::Hide)
            parent()->setProperty("isBusy", event->type() == QEvent::Hide);
        return false;
    }
};

QWidget* createEngineCards()
{
    auto* const loading = new KCefLoadingProgressDlgBase;
    loading->setMaximum(100);
    loading->setLoadProgress(37);
    auto* const failed = new KCefLoadingProgressDlgBase;
    failed->setMaximum(100);
    failed->setLoadProgress(62);
    failed->setFailed(true);
    QObject::connect(failed, &KCefLoadingProgressDlgBase::reloadBtnClicked, failed, [failed] {
        failed->setFailed(false);
        auto* const progress = new QPropertyAnimation(failed, "loadProgress", failed);
        progress->setStartValue(0);
        progress->setEndValue(100);
        progress->setDuration(4000);
        progress->start(QAbstractAnimation::DeleteWhenStopped);
    });
    auto* const open = new NuvoButton(QObject::tr("&Show as a dialog"));
    QObject::connect(open, &NuvoButton::clicked, open, [open] {
        auto* const dialog = new KCefLoadingProgressDlg(open->window());
        dialog->setAttribute(Qt::WA_DeleteOnClose);
        // The engine is already installed. The dialog would close immediately if it were notified of that.
        for (QObject* const part : dialog->findChildren<QObject*>()) {
            if (part->inherits("EngineLoading"))
                part->blockSignals(true);
        }
        dialog->show();
    });
    return group(QObject::tr("The browser engine is downloaded"), {loading, failed, inOneLine({open})});
}

QWidget* createPage()
{
    auto* const page = new QWidget;
    auto* const grid = new QGridLayout(page);
    grid->setSpacing(scaled(12));

    auto* const frame = new QWidget;
    frame->resize(Scaling::dpiScaledSize(260, 300));
    auto* const column = new QVBoxLayout(frame);
    column->setContentsMargins(0, 0, 0, 0);
    column->addWidget(new KCefViewFailedPage(true, frame));
    grid->addWidget(titled(QObject::tr("No network"), frame, {260, 300}), 0, 0);

    auto* const exception = new KCefBrowserExceptionView;
    exception->showCloseButton(true);
    exception->setFailure(PageFailure::PageEnded);
    grid->addWidget(titled(QObject::tr("The page has stopped working"), exception, {260, 300}), 0, 1);

    grid->addWidget(titled(QObject::tr("Loading"),
                           new KCefViewLoadingPage(nullptr, WaitingSize32, WaitingPlain, {}, {64, 64}),
                           {260, 120}),
                    1, 0);
    auto* const delayed = new KCefCacheLoadingWidget(nullptr, "page", 0, true, true);
    new RingWatcher(page, delayed);
    grid->addWidget(titled(QObject::tr("Loading, if that takes a while"), delayed, {260, 120}), 1, 1);
    grid->addWidget(titled(QObject::tr("Loading, with the outlines of the page to come"),
                           new KSvgSkeletonWidget(":/gallery/skeleton.svg", {16, 16, 16, 16}, nullptr),
                           {260, 212}),
                    2, 0);
    auto* const refused = new KCefBrowserExceptionView;
    refused->setFailure(PageFailure::Administrator);
    grid->addWidget(titled(QObject::tr("Signed in as the administrator"), refused, {260, 212}), 2, 1);
    grid->addWidget(createEngineCards(), 3, 0, 1, 2);
    return page;
}

const Page page(PageGroup::Web, "webstates", "Pages that wait or fail",
                "What is shown while a web page loads, or if it fails",
                "KCefViewFailedPage, KCefViewLoadingPage, KCefBrowserExceptionView", createPage);

} // namespace
