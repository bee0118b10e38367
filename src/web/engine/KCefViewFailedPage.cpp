#include "web/engine/KCefViewFailedPage.h"

#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/theme/VuviZiRes.h"
#include "web/engine/PageCloseButton.h"
#include "web/engine/PageLook.h"

#include <QPushButton>
#include <QVBoxLayout>

KCefViewFailedPage::KCefViewFailedPage(bool showCloseButton, QWidget* parent)
    : NuvoWidget(parent)
{
    VuviZiRes::ensureRes();
    pagelook::fillBackground(this, Qt::white);

    auto* const column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    if (showCloseButton)
        addCloseButton(column);
    column->addStretch();
    if (parent && parent->height() > scaled(200))
        column->addWidget(createPicture(), 0, Qt::AlignHCenter);
    column->addSpacing(scaled(16));
    column->addWidget(createMessage(), 0, Qt::AlignHCenter);
    column->addSpacing(scaled(16));
    QAbstractButton* const again = createRetryButton();
    again->setCursor(Qt::PointingHandCursor);
    again->setFixedSize(Scaling::dpiScaledSize(70, 30));
    connect(again, &QAbstractButton::clicked, this, &KCefViewFailedPage::retry);
    column->addWidget(again, 0, Qt::AlignHCenter);
    column->addSpacing(scaled(100));
    column->addStretch();
}

void KCefViewFailedPage::addCloseButton(QVBoxLayout* column)
{
    auto* const row = new QHBoxLayout;
    row->setContentsMargins(scaled(16), scaled(16), scaled(16), scaled(16));
    row->addStretch();
    NuvoButton* const button = createPageCloseButton();
    connect(button, &NuvoButton::clicked, this, &KCefViewFailedPage::closePage);
    row->addWidget(button);
    column->addLayout(row);
}

QWidget* KCefViewFailedPage::createPicture() const
{
    auto* const picture = new NuvoLabel;
    const QSize size = Scaling::dpiScaledSize(100, 100);
    picture->setFixedSize(size);
    picture->setPixmap(KDrawHelper::loadIcon("placeholder_nointernet").pixmap(size));
    return picture;
}

QWidget* KCefViewFailedPage::createMessage() const
{
    auto* const message = new NuvoLabel(tr("Network exception, page loading failed."));
    if (pagelook::isThemed())
        message->applyThemeClass("MainTitle_Of_NuvoContentDlg");
    else
        message->setStyleSheet(
            QString("NuvoLabel{font-family: Microsoft YaHei;color:#606060;font-size:%1px;}").arg(scaled(14)));
    return message;
}

QAbstractButton* KCefViewFailedPage::createRetryButton() const
{
    if (pagelook::isThemed()) {
        auto* const button = new NuvoButton(tr("retry"));
        button->setSizeType(NuvoThemeSupports::ST_Custom);
        button->applyThemeClass("NuvoButton_General");
        return button;
    }
    auto* const button = new QPushButton(tr("retry"));
    button->setStyleSheet(QString("QPushButton:hover{background-color:#3B89FF;border-radius:%1px;}"
                                  "QPushButton:pressed{background-color:#0063F4;border-radius:%1px;}"
                                  "QPushButton{font-family:Microsoft YaHei;font-size:%2px;color:#ffffff;"
                                  "background-color:#0A6CFF; border:none; border-radius:%1px;}")
                              .arg(QString::number(scaled(5)), QString::number(scaled(14))));
    return button;
}

#include "moc_KCefViewFailedPage.cpp"
