#pragma once

#include <QString>

#include <memory>

class IKProcessLockInstance;

// A lock that lets only one program at a time write a file.
class KxConfigRWGuard
{
public:
    virtual ~KxConfigRWGuard();

    virtual bool lock() = 0;
    virtual bool tryLock(int milliseconds) = 0;
    virtual bool tryLock() = 0;
    virtual void unlock() = 0;
    // Returns false if the lock can't be created.
    virtual bool isValid() const = 0;
};

// A lock by name, which all programs of the user share. Released with the object.
class KxConfigRWGuardWin : public KxConfigRWGuard
{
public:
    explicit KxConfigRWGuardWin(const QString& name);
    ~KxConfigRWGuardWin() override;

    bool lock() override;
    bool tryLock(int milliseconds) override;
    bool tryLock() override;
    void unlock() override;
    bool isValid() const override;

private:
    const std::unique_ptr<IKProcessLockInstance> m_lock;
};
