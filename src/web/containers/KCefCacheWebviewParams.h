#pragma once

#include <QString>

class QWidget;

// Who wants a web view that was kept ready, and for which page.
struct KCefCacheWebviewParams
{
    QWidget* parent = nullptr;
    QString url;
};
