#include "Pages.h"

#include "core/KCoreApplication.h"

#include <QLabel>
#include <QVBoxLayout>

QWidget* createWelcomePage()
{
    auto* page = new QWidget;
    auto* layout = new QVBoxLayout(page);

    auto* heading = new QLabel("corvane " + QCoreApplication::applicationVersion());
    QFont large = heading->font();
    large.setPointSizeF(large.pointSizeF() * 2);
    heading->setFont(large);

    auto* text = new QLabel(
        "This gallery is an ordinary program built on the library. Every page on the left shows one "
        "family of widgets or one service, as a program of the suite would use it.");
    text->setWordWrap(true);

    layout->addWidget(heading);
    layout->addWidget(text);
    layout->addStretch();
    return page;
}
