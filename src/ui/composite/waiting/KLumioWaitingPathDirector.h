#pragma once

#include "ui/composite/waiting/KLumioLoadingWidgetParam.h"
#include "ui/composite/waiting/KLumioWaitingPathBase.h"

#include <QHash>
#include <QSize>

class KLumioWaitingPathBuilderBase;

namespace pugi {
class xml_node;
}

// An entry of a skeleton file. It describes the outline, as a list of builders from top to bottom, and the
// look of the widget around it. Owned by KLumioWaitingPaths.
class KLumioWaitingPathDirector : public QObject
{
    Q_OBJECT
    Q_PROPERTY(int marginLeft MEMBER m_marginLeft WRITE setMarginLeft)
    Q_PROPERTY(int marginTop MEMBER m_marginTop WRITE setMarginTop)
    Q_PROPERTY(int marginRight MEMBER m_marginRight WRITE setMarginRight)
    Q_PROPERTY(int marginBottom MEMBER m_marginBottom WRITE setMarginBottom)
    Q_PROPERTY(int progressTop MEMBER m_progressTop WRITE setProgressTop)
    Q_PROPERTY(bool disable READ titleDisable WRITE setTitleDisable)
    Q_PROPERTY(QString bgColorKey MEMBER m_bgColorKey)
    Q_PROPERTY(QString fillColorKey MEMBER m_fillColorKey)
    Q_PROPERTY(int bgRound MEMBER m_bgRound)
    Q_PROPERTY(QString bgRoundType MEMBER m_bgRoundType)
    Q_PROPERTY(QString contentsMargins MEMBER m_contentsMargins)
    Q_PROPERTY(QString contentsSize MEMBER m_contentsSize)
    Q_PROPERTY(QString verticalPolicy MEMBER m_verticalPolicy)
    Q_PROPERTY(QString horizontalPolicy MEMBER m_horizontalPolicy)
    Q_PROPERTY(QString screen0 READ noText WRITE setScreen0)
    Q_PROPERTY(QString screen1080 READ noText WRITE setScreen1080)
    Q_PROPERTY(QString screen1440 READ noText WRITE setScreen1440)

public:
    KLumioWaitingPathDirector();
    ~KLumioWaitingPathDirector() override;

    // Reads the entry. Returns false if it is invalid.
    bool parseDirector(const pugi::xml_node& entry);

    // Returns the outline for a widget with this rectangle.
    QPainterPath buildPath(const QRect& rect) const;
    KLumioPluginLoadTitleInfo titleInfo() const { return {m_progressTop}; }
    KLumioLoadingWidgetParam getLumioLoadingWidgetParam() const;
    // Returns the widget's size for a screen of the given size, or an invalid one if the file has none. The
    // file defines sizes for several screen heights. The one for the greatest height that fits into the
    // screen applies.
    QSize getLumioWidgetAdaptiveSize(const QSize& screen) const;

    void setMarginLeft(int margin);
    void setMarginTop(int margin);
    void setMarginRight(int margin);
    void setMarginBottom(int margin);
    void setProgressTop(int top);
    bool titleDisable() const { return m_titleDisabled; }
    void setTitleDisable(bool disable) { m_titleDisabled = disable; }
    // Adds the size "width,height" for screens with at least the height screenHeight. Does nothing if there
    // is one already.
    void insertSizeMap(int screenHeight, const QString& size);

private:
    QString noText() const { return {}; }
    void setScreen0(const QString& size) { insertSizeMap(0, size); }
    void setScreen1080(const QString& size) { insertSizeMap(1080, size); }
    void setScreen1440(const QString& size) { insertSizeMap(1440, size); }

    int m_marginLeft;
    int m_marginTop;
    int m_marginRight;
    int m_marginBottom = 0;
    int m_progressTop = 0;
    bool m_titleDisabled = false;
    QString m_bgColorKey = QStringLiteral("zq-color-background-base");
    QString m_fillColorKey = QStringLiteral("zq-color-fill-medium");
    QString m_contentsMargins = QStringLiteral("0,0,0,0");
    QString m_contentsSize = QStringLiteral("0,0");
    int m_bgRound = 0;
    QString m_bgRoundType = QStringLiteral("ROUND_NULL");
    QString m_verticalPolicy = QStringLiteral("Preferred");
    QString m_horizontalPolicy = QStringLiteral("Preferred");
    QList<KLumioWaitingPathBuilderBase*> m_builders;
    QHash<int, QSize> m_sizes;
};
