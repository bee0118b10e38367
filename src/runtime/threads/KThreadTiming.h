#pragma once

#include "platform/Export.h"

#include <QObject>

#include <functional>
#include <memory>
#include <type_traits>

// Reports when the program has started, so that optional work can wait for it: there is one milestone, and
// several states that the program sets one by one. Owned by the application object. Use on its thread only.
// In programs that aren't main applications of the suite, the milestone and all states are set automatically,
// 100 ms after the start of the event loop.
class CORVANE_EXPORT KThreadTiming : public QObject
{
    Q_OBJECT

public:
    // States of the start. Programs can define the meaning of other bits.
    enum StateType : quint32 { HostReady = 0x1, AllStates = 0xffffffff };
    Q_DECLARE_FLAGS(StateTypes, StateType)

    explicit KThreadTiming(QObject* parent = nullptr);
    ~KThreadTiming() override;

    bool isThreadTimingFinished() const;

    void setState(StateType state);
    StateTypes states() const;

    // Calls `callback` from the event loop with all states that are set, once for each of the given states.
    // States that are already set are reported, too. `callback` is a member function of `receiver` or any
    // other function.
    template<typename Receiver, typename Callback>
    void registerStatesChanged(StateTypes states, Receiver* receiver, Callback callback)
    {
        if constexpr (std::is_member_function_pointer_v<Callback>)
            registerStatesChangedImpl(
                states, receiver, [receiver, callback](StateTypes raised) { (receiver->*callback)(raised); });
        else
            registerStatesChangedImpl(states, receiver, std::move(callback));
    }

public Q_SLOTS:
    // Reports that the program has started. Later calls do nothing.
    void notifyThreadTiming();

Q_SIGNALS:
    void threadTiming();

protected:
    void customEvent(QEvent* event) override;

private:
    struct Connection;
    void registerStatesChangedImpl(StateTypes states, QObject* receiver,
                                   std::function<void(StateTypes)> callback);
    void invokeAll(StateType state);
    void doInvokeAll();
    void invokeOne(const std::shared_ptr<Connection>& connection);
    void doInvokeOne(const std::shared_ptr<Connection>& connection);

    struct Private;
    std::unique_ptr<Private> d;
};

Q_DECLARE_OPERATORS_FOR_FLAGS(KThreadTiming::StateTypes)
