#pragma once

#include "platform/Export.h"

#include <QProxyStyle>

// The platform's own look, for skins that leave the drawing to it.
class CORVANE_EXPORT NuvoDefaultStyle : public QProxyStyle
{
    Q_OBJECT

public:
    explicit NuvoDefaultStyle(QStyle* baseStyle = nullptr);
};
