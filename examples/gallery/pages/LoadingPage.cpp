#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/composite/loading/NuvoPluginLoadCloseButton.h"
#include "ui/composite/loading/NuvoPluginWaitingWidget.h"
#include "ui/composite/waiting/NuvoLumioWaitingPathMgr.h"
#include "ui/composite/waiting/NuvoSkeletonLoadWidget.h"
#include "ui/composite/waiting/NuvoSkeletonWaitingWidget.h"
#include "ui/controls/NuvoLabel.h"

#include <QGridLayout>
#include <QTimer>
#include <QVariant>

// Shows what replaces a page while it is loading.

namespace {

QWidget* fromFile(const char* name)
{
    auto* skeleton = new NuvoSkeletonWaitingWidget(nullptr, name);
    skeleton->setMinimumHeight(scaled(190));
    return skeleton;
}

// Creates a placeholder that the program draws itself.
QWidget* drawn()
{
    auto* skeleton = new NuvoSkeletonLoadWidget;
    skeleton->setSkeletonShapeFunc([](NuvoSkeletonLoadWidget* skeleton) {
        QPainterPath path;
        const int side = scaled(32);
        path.addEllipse(scaled(8), scaled(8), side, side);
        for (const double share : {1.0, 0.6})
            path.addRoundedRect(scaled(16) + side, scaled(share == 1 ? 10 : 28),
                                (skeleton->width() - scaled(24) - side) * share, scaled(10), 2, 2);
        return path;
    });
    skeleton->setMinimumHeight(scaled(48));
    skeleton->start();
    return skeleton;
}

// A sample of a page that is loading. The first attempt fails, the next one succeeds.
class Load : public QWidget
{
public:
    Load()
        : m_page(new NuvoPluginWaitingWidget(this, "GalleryTable", true))
        , m_content(new NuvoLabel("The page is loaded.", this))
    {
        auto* layout = new QVBoxLayout(this);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->addWidget(m_page);
        layout->addWidget(m_content, 1, Qt::AlignCenter);
        m_content->hide();
        setMinimumHeight(scaled(190));
        connect(m_page, &NuvoPluginWaitingWidget::retryDownload, this, [this] { begin(false); });
        connect(&m_timer, &QTimer::timeout, this, &Load::goOn);
        begin(true);
    }

private:
    void begin(bool fails)
    {
        m_fails = fails;
        setProperty("isBusy", fails); // images show the failure
        m_percent = 0;
        m_timer.start(30);
    }
    void goOn()
    {
        m_percent += 5;
        Q_EMIT m_page->downloadProgress(m_percent / 100.0);
        if (m_fails && m_percent == 50) {
            m_timer.stop();
            m_page->onDownloadFailed();
            setProperty("isBusy", false);
        } else if (m_percent == 100) {
            m_timer.stop();
            m_page->hide();
            m_content->show();
        }
    }

    NuvoPluginWaitingWidget* m_page;
    NuvoLabel* m_content;
    QTimer m_timer;
    int m_percent = 0;
    bool m_fails = true;
};

QWidget* loading()
{
    auto* page = new NuvoPluginWaitingWidget(nullptr, "GalleryCards", true);
    page->show();
    Q_EMIT page->downloadProgress(0.4);
    page->setMinimumHeight(scaled(190));
    return page;
}

QWidget* createPage()
{
    NuvoLumioWaitingPathMgr::instance()->registerSkeletonCfg(":/gallery/skeletons.xml");
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(group("From a file: a table", {fromFile("GalleryTable")}), 0, 0);
    layout->addWidget(group("From a file: columns", {fromFile("GalleryColumns")}), 0, 1);
    layout->addWidget(group("Built in", {fromFile("")}), 1, 0);
    layout->addWidget(group("With progress", {loading()}), 1, 1);
    layout->addWidget(group("Drawn by the program", {drawn()}), 2, 0);
    layout->addWidget(group("Close buttons", {inOneLine({new NuvoPluginLoadCloseButton,
                                                         disabled(new NuvoPluginLoadCloseButton)})}),
                      2, 1);
    layout->addWidget(group("Fails the first time", {new Load}), 3, 0, 1, 2);
    layout->setColumnStretch(0, 1);
    layout->setColumnStretch(1, 1);
    layout->setRowStretch(4, 1);
    return page;
}

const Page page(PageGroup::Controls, "loading", "Pages that load",
                "Outlines and progress in place of a page that isn't ready",
                "NuvoSkeletonWaitingWidget, NuvoPluginWaitingWidget", createPage);

} // namespace
