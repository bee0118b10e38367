#include "web/containers/webdialogs/KSpaceTransfiniteDlg.h"

#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/Scaling.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/commonjsapi/KCommonNoBase64CallJsApi.h"

#include <QDialog>
#include <QGuiApplication>
#include <QScreen>
#include <QUrlQuery>

namespace {

constexpr QSize PageSize(600, 270);
constexpr int TitleHeight = 60;
constexpr int ShadowWidth = 10;

QUrl defaultPage()
{
    const KDomainMgr* const domains = corvane::domainMgr();
    return domains ? domains->getDomainUrl("plus") + "/fab/pcapps/app/?id=SpaceLimit" : QString();
}

QUrl pageFor(const SpaceTransfiniteDlgInfo& info)
{
    QUrl page = info.url.isEmpty() ? defaultPage() : QUrl(info.url);
    QUrlQuery query(page);
    // Pages read "+" as a space.
    const auto add = [&query](const char* name, const QString& value) {
        query.addQueryItem(name, QString::fromLatin1(QUrl::toPercentEncoding(value)));
    };
    add("comp_id", QString::number(info.compId));
    add("preset", info.preset);
    add("position", info.position);
    add("action", info.action);
    add("file_name", info.fileName);
    add("file_location", info.fileLocation);
    add("file_num", QString::number(info.fileNum));
    if (info.isFolder)
        add("file_isfolder", "true");
    page.setQuery(query);
    return page;
}

template<typename Window>
void closeFirst(const QWidget& dialog)
{
    if (Window* const opened = dialog.findChild<Window*>())
        opened->close();
}

} // namespace

KSpaceTransfiniteDlg::KSpaceTransfiniteDlg(QWidget* parent)
    : KxCrossPlatformWebDialog(parent, PageSize.width(), PageSize.height(), false, true, ShadowWidth)
{
    setWindowFlags(Qt::Dialog | Qt::FramelessWindowHint);
}

void KSpaceTransfiniteDlg::reload(const SpaceTransfiniteDlgInfo& info)
{
    KxCrossPlatformWebDialog::reload(pageFor(info).toString(QUrl::FullyEncoded), "kspacetransfinitedlg");
    // Closes the windows that the previous page has opened.
    closeFirst<corvane::KxCommonWebWidget>(*this);
    closeFirst<QDialog>(*this);
    raise();
    activateWindow();
    resize(Scaling::dpiScaledSize(PageSize));
}

corvane::KxCommonJsApi* KSpaceTransfiniteDlg::initJsObject()
{
    auto* const page = new KCommonNoBase64CallJsApi(getWebview());
    connect(page, &KCommonNoBase64CallJsApi::sig_saveToLocal, this, &KSpaceTransfiniteDlg::sig_saveToLocal);
    return page;
}

void KSpaceTransfiniteDlg::loadWebView()
{
    getWebview()->createBrowser(QString(), KxWebViewLinkClick_Intercept, KxWebViewCustomHeader_On, false);
}

void KSpaceTransfiniteDlg::resizeEvent(QResizeEvent* event)
{
    KxCrossPlatformWebDialog::resizeEvent(event);
    moveToScrenCenter();
}

void KSpaceTransfiniteDlg::moveToScrenCenter()
{
    if (const QScreen* const screen = QGuiApplication::screenAt(QCursor::pos())) {
        const QRect area = screen->geometry();
        move(area.topLeft() + QPoint(area.width() - width(), area.height() - height()) / 2);
    }
    setTitleBarRect({0, 0, width(), scaled(TitleHeight)});
}

#include "moc_KSpaceTransfiniteDlg.cpp"
