// Tests whether the browser engine is available, immediately or after its download.

#include "web/containers/KCefLoadingProgressDlg.h"
#include "web/containers/KCefLoadingProgressWidget.h"
#include "web/containers/KxCefPluginState.h"

#include "support/HostTest.h"
#include "web/engine/standins/KCefLoadingProgressDlgBase.h"

namespace {

using EngineStateTest = support::HostTest;

TEST_F(EngineStateTest, TheInstalledEngineIsReadyAtOnce)
{
    EXPECT_EQ(KxCefPluginState(nullptr, 0, false).state(), KxCefPluginState::Ready);
    KxCefPluginState state(nullptr, 180, true);
    EXPECT_EQ(state.state(), KxCefPluginState::Ready);
    int heard = 0;
    QObject::connect(&state, &KxCefPluginState::loaded, [&](bool ok) { heard += ok ? 1 : 100; });
    EXPECT_TRUE(waitFor([&] { return heard == 1; }));

    KCefLoadingProgressDlg canceled;
    canceled.open();
    canceled.close();
    KCefLoadingProgressDlg dialog;
    dialog.show();
    EXPECT_TRUE(waitFor([&] { return !dialog.isVisible(); }));
    EXPECT_EQ(dialog.result(), QDialog::Accepted);
    EXPECT_EQ(canceled.result(), QDialog::Rejected);

    KCefLoadingProgressWidget widget;
    bool isReady = false;
    QObject::connect(&widget, &KCefLoadingProgressWidget::cefPluginLoaded, [&](bool ok) { isReady = ok; });
    EXPECT_TRUE(waitFor([&] { return isReady; }));
    EXPECT_EQ(widget.findChild<KCefLoadingProgressDlgBase*>()->loadProgress(), 100000);
}

} // namespace
