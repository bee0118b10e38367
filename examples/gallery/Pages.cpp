#include "Pages.h"

const std::vector<Page>& allPages()
{
    static const std::vector<Page> pages = {
        {"welcome", "Welcome", createWelcomePage},
        {"theme", "Theme", createThemePage},
        {"standard", "Standard widgets", createStandardPage},
        {"states", "Widget states", createStatesPage},
        {"buttons", "Buttons", createButtonsPage},
        {"choices", "Choices and labels", createChoicesPage},
        {"dialogs", "Dialogs", createDialogsPage},
        {"drawing", "Drawing", createDrawingPage},
        {"shadows", "Shadows", createShadowsPage},
        {"icons", "Icons", createIconsPage},
        {"file-types", "File types", createFileTypesPage},
        {"machine", "Machine and user", createMachinePage},
    };
    return pages;
}
