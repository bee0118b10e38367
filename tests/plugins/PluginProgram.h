#pragma once

#include "core/KCoreApplication.h"
#include "plugins/manager/KPluginManager.h"
#include "support/EventLoopTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"

#include <QAbstractEventDispatcher>
#include <QPointer>

#include <optional>

namespace support {

// Tests with a whole program whose plug-ins come from the test servers.
class PluginProgram : public EventLoopTest
{
protected:
    KPluginManager& startProgram(const QByteArray& product = {}, const QString& name = "tests")
    {
        endProgram();
        writeProductFile(m_servers.productText() + product);
        m_program.emplace(m_argumentCount, m_arguments, name, "Divive", "6.0.0.0");
        return *m_program->getPluginMgr();
    }
    void endProgram()
    {
        if (!m_program)
            return;
        // Qt leaves the dispatcher behind, whose timers would go on in the next program.
        const QPointer<QAbstractEventDispatcher> dispatcher = QAbstractEventDispatcher::instance();
        m_program.reset();
        delete dispatcher;
    }

    LocalServers m_servers;

private:
    int m_argumentCount = 1;
    char m_name[6] = "tests";
    char* m_arguments[2] = {m_name, nullptr};
    std::optional<KCoreApplication> m_program;
};

} // namespace support
