#include "Pages.h"

#include "filedialog/panes/KNoAccessWidget.h"
#include "filedialog/panes/KNotLoginWidget.h"
#include "filedialog/panes/KReinstallGuideWidget.h"
#include "pages/PageParts.h"
#include "ui/theme/VuviZiRes.h"

// Shows what the file dialog displays if the files of the cloud drive aren't available.

namespace {

QWidget* createPage()
{
    VuviZiRes::ensureRes();
    auto* const page = new QWidget;
    auto* const layout = new QVBoxLayout(page);
    layout->setSpacing(scaled(16));
    auto* const noAccess = new KNoAccessWidget;
    noAccess->setAccount({false, true, "7", "Ann", "34", "Harbor Works", {}});
    layout->addWidget(new KNotLoginWidget);
    layout->addWidget(noAccess);
    layout->addWidget(new KReinstallGuideWidget);
    layout->addStretch();
    return page;
}

const Page page(PageGroup::Windows, "drivenotices", "Cloud drive notices",
                "What to show while the files of a cloud drive aren't available",
                "KNotLoginWidget, KNoAccessWidget, KReinstallGuideWidget", createPage);

} // namespace
