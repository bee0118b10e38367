#pragma once

#include "platform/Export.h"

#include <QProxyStyle>

// The platform's own look, for skins that use it.
class CORVANE_EXPORT NuvoDefaultStyle : public QProxyStyle
{
    Q_OBJECT

public:
    explicit NuvoDefaultStyle(QStyle* baseStyle = nullptr);
};
