#include "web/containers/webdialogs/KxCommonWebShadowBorder.h"

#include "core/KCoreApplication.h"
#include "web/containers/webdialogs/KxCommonWebDlgCloseButton.h"

using corvane::KxCommonWebDlgCloseButton;

KxCommonWebShadowBorder::KxCommonWebShadowBorder(QWidget* host, bool needResize, int thickness)
    : NuvoShadowBorder(host, host, needResize, thickness)
{}

KxCommonWebDlgCloseButton* KxCommonWebShadowBorder::ensureCloseButton()
{
    if (m_closeButton)
        return m_closeButton;
    m_closeButton = new KxCommonWebDlgCloseButton(host());
    connect(m_closeButton, &QAbstractButton::clicked, this, &KxCommonWebShadowBorder::closeClicked);
    moveCloseButton(host()->contentsRect());
    m_closeButton->show();
    m_closeButton->raise();
    return m_closeButton;
}

void KxCommonWebShadowBorder::moveCloseButton(const QRect& page)
{
    if (m_closeButton)
        m_closeButton->move(page.x() + page.width() - m_closeButton->width(), page.y());
}

void KxCommonWebShadowBorder::raiseCloseButton()
{
    if (m_closeButton)
        m_closeButton->raise();
}

// Returns the place of the shadow, for which the program can adjust the host's rectangle if the host is about
// to move to a screen with another scale.
QRect KxCommonWebShadowBorder::rectFromHost(const QRect& host)
{
    KCoreApplication* const application = corvane::application();
    if (!application || !isVisible() || !this->host() ||
        this->host()->testAttribute(Qt::WA_TranslucentBackground))
        return NuvoShadowBorder::rectFromHost(host);
    bool isBiased = false;
    const QRect expected = application->dpiAwareAutoSpeculatedRect(host, this->host(), &isBiased);
    if (!expected.isValid() || expected == host)
        return NuvoShadowBorder::rectFromHost(host);
    setBiasFlag(isBiased);
    return NuvoShadowBorder::rectFromHost(expected);
}

// Returns true, because closing only the shadow would leave the dialog without one.
bool KxCommonWebShadowBorder::ingoreShadowClose() const
{
    return true;
}

#include "moc_KxCommonWebShadowBorder.cpp"
