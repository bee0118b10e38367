#include "web/containers/webdialogs/PrivilegeDialogs.h"

#include "core/KCoreApplication.h"
#include "platform/krt/ksafe.h"
#include "services/account/AccountClient.h"
#include "ui/draw/PlainText.h"
#include "ui/windows/NuvoContentDlg.h"
#include "web/containers/jsapibrowser/BrowserDialogs.h"

#include <QDesktopServices>
#include <QJsonObject>
#include <QUrl>

namespace KPrivilegeResource {

namespace {

void openInDialog(const QJsonObject& page)
{
    const QUrl url(page["link"].toString());
    if (url.scheme() != "https" && url.scheme() != "http")
        return;
    // Configurations can contain numbers as strings.
    const auto length = [&page](const char* name, int usual) {
        const int given = page[name].toVariant().toInt();
        return given > 0 ? given : usual;
    };
    corvane::BrowserDialogWish wish;
    wish.url = url.toString(QUrl::FullyEncoded);
    wish.width = length("width", wish.width);
    wish.height = length("height", wish.height);
    corvane::showBrowserDialog(wish, -1);
}

} // namespace

void followInfo(const QJsonObject& information)
{
    const QString type = information["jump_type"].toString();
    const QJsonObject target = information[type].toObject();
    if (type == "innerurl")
        openInDialog(target);
    else if (type == "outerurl" && krt::ksafe::KProcess::checkUrl(target["link"].toString()))
        QDesktopServices::openUrl(QUrl(target["link"].toString()));
    else if (type == "pay")
        corvane::offerPurchase(target.toVariantMap());
}

void showInfoDialog(const QJsonObject& information, const std::function<void(bool)>& finished)
{
    KCoreApplication* const application = corvane::application();
    auto* const dialog = new NuvoContentDlg(application ? application->_getDialogParent() : nullptr);
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    dialog->setWindowModality(Qt::WindowModal);
    // The text is shown without formatting, because any page can request the dialog.
    dialog->setTitle(plainToolTip(information["title"].toString()));
    dialog->setContent(plainToolTip(information["text"].toString()));
    dialog->setButtonVisible(NuvoContentDlg::MiddleButton, false);
    const QString button = information["button_text"].toString();
    if (button.isEmpty())
        dialog->setOnlyButton(NuvoContentDlg::RightButton);
    else
        dialog->setButtonText(NuvoContentDlg::LeftButton, withoutMnemonic(button));
    QObject::connect(dialog, &QDialog::finished, dialog, [=](int result) {
        const bool isTaken = result == dialog->getButtonResult(NuvoContentDlg::LeftButton);
        if (isTaken)
            followInfo(information);
        if (finished)
            finished(isTaken);
    });
    dialog->show();
}

} // namespace KPrivilegeResource
