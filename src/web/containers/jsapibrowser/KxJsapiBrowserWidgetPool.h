#pragma once

#include "web/containers/jsapibrowser/KxJsapiBrowserWidget.h"

#include <QTimer>

#include <map>
#include <vector>

// Stores browser widgets that aren't used at the moment, because creating a browser takes time. Each is
// reserved for its previous handle for some time; after that, it is replaced by an empty one that any handle
// can get.
class CORVANE_EXPORT KxJsapiBrowserWidgetPool : public QObject
{
    Q_OBJECT

public:
    using Widget = std::unique_ptr<KxJsapiBrowserWidget>;

    explicit KxJsapiBrowserWidgetPool(QObject* parent);
    ~KxJsapiBrowserWidgetPool() override;

    // Returns the pool, or null if there is no application object.
    static KxJsapiBrowserWidgetPool* instance();

    Widget take(quint64 key);
    void park(quint64 key, Widget widget);
    // Deletes all widgets. After the core has ended, nothing is stored any more.
    void clear();

public Q_SLOTS:
    void onTimeOut();

private:
    struct Parked
    {
        int ticks = 0; // until it is replaced
        Widget widget;
    };

    bool makeRoom();

    QTimer m_timer;
    std::vector<Widget> m_spares;
    std::map<quint64, Parked> m_parked;
};
