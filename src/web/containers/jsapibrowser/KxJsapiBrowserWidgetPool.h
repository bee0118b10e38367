#pragma once

#include "web/containers/jsapibrowser/KxJsapiBrowserWidget.h"

#include <QTimer>

#include <map>
#include <vector>

// Keeps browser widgets that nobody uses at the moment, since new browsers take their time: each for a while
// for the handle that had it, and after that an empty one for any.
class CORVANE_EXPORT KxJsapiBrowserWidgetPool : public QObject
{
    Q_OBJECT

public:
    using Widget = std::unique_ptr<KxJsapiBrowserWidget>;

    explicit KxJsapiBrowserWidgetPool(QObject* parent);
    ~KxJsapiBrowserWidgetPool() override;

    // Null without an application.
    static KxJsapiBrowserWidgetPool* instance();

    Widget take(quint64 key);
    void park(quint64 key, Widget widget);
    // Also from now on nothing is kept, when the core has ended.
    void clear();

public Q_SLOTS:
    void onTimeOut();

private:
    struct Parked
    {
        int ticks = 0; // that it has left
        Widget widget;
    };

    bool makeRoom();

    QTimer m_timer;
    std::vector<Widget> m_spares;
    std::map<quint64, Parked> m_parked;
};
