#pragma once

#include <QString>

class QWidget;

// The parent and the page of a web view that is taken from the pool.
struct KCefCacheWebviewParams
{
    QWidget* parent = nullptr;
    QString url;
};
