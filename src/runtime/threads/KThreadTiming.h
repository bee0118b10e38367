#pragma once

#include "platform/Export.h"

#include <QObject>

#include <functional>
#include <memory>
#include <type_traits>

// Tells when the program has finished starting, so that optional work can wait for it: one milestone, and
// states that the program raises one by one. The application object owns the only instance; everything here
// happens in its thread. In programs that aren't the suite's main applications milestone and states come by
// themselves, 100 ms after start.
class CORVANE_EXPORT KThreadTiming : public QObject
{
    Q_OBJECT

public:
    // Programs give further bits their own meaning.
    enum StateType : quint32 { HostReady = 0x1, AllStates = 0xffffffff };
    Q_DECLARE_FLAGS(StateTypes, StateType)

    explicit KThreadTiming(QObject* parent = nullptr);
    ~KThreadTiming() override;

    bool isThreadTimingFinished() const;

    void setState(StateType state);
    StateTypes states() const;

    // Calls back from the event loop, once for each of the given states and also for those already raised,
    // with all raised states. The callback is a member function of the receiver or any other callable.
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
    // The program has started; only the first call counts.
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
