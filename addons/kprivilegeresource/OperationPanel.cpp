#include "services/account/privileges/KPrivilegeResource.h"
#include "ui/draw/PlainText.h"
#include "ui/windows/NuvoContentDlg.h"
#include "web/jsapi/AppOperationPanel.h"

#include <QCoreApplication>

namespace {

QString translated(const char* text)
{
    return QCoreApplication::translate("OperationPanel", text);
}

// Replaces words in a text by those of the page. The result isn't searched again, because it could grow
// without end.
QString replaced(const QString& text, const QVariantMap& words)
{
    QString result;
    for (int at = 0; at < text.size();) {
        auto word = words.begin();
        while (word != words.end() && (word.key().isEmpty() || !text.midRef(at).startsWith(word.key())))
            ++word;
        result += word == words.end() ? QString(text[at]) : word->toString();
        at += word == words.end() ? 1 : word.key().size();
    }
    return result;
}

class PanelManager final : public IAppOperationPanelMgr
{
public:
    void show(AppOperationPanelParam& panel) override
    {
        const QString offer = KPrivilegeResource::getCommonText(panel.channelCode);
        const QString text = offer.isEmpty() ? translated("This is included in the membership.")
                                             : translated("%1 is included in the membership.").arg(offer);
        auto* const dialog = new NuvoContentDlg(panel.parent, NuvoContentDlg::InformationIcon);
        dialog->setAttribute(Qt::WA_DeleteOnClose);
        dialog->setWindowModality(panel.modal ? Qt::WindowModal : Qt::NonModal);
        dialog->setTitle(translated("Membership"));
        dialog->setContent(plainToolTip(replaced(text, panel.extra["textReplaceMap"].toMap())));
        dialog->setButtonText(NuvoContentDlg::LeftButton, translated("Get membership"));
        QObject::connect(dialog, &QDialog::finished, dialog,
                         [receiver = panel.receiver, callback = panel.callback,
                          channelCode = panel.channelCode](int result) {
                             if (receiver && callback)
                                 callback(channelCode, result == QDialog::Accepted ? 1 : 0);
                         });
        dialog->show();
    }
};

} // namespace

extern "C" Q_DECL_EXPORT IAppOperationPanelMgr* GetAppOperationPanelMgr()
{
    static PanelManager manager;
    return &manager;
}
