#pragma once

#include <mutex>
#include <string>

// The log file of this process, in the user's state folder. Each line reaches the system with one write, so a
// crash loses nothing that was written. A full file is kept as the previous one, and a third part replaces
// that; files of ended processes are removed, the oldest first, when there are too many.
class LogFile
{
public:
    // Never destroyed: threads may write until the process is gone.
    static LogFile& instance();

    void setName(const std::string& name);
    void setProduct(const std::string& product);
    // The folder of the log files; from then on it stays the same.
    const std::string& folder();

    void write(const std::string& line);

private:
    const std::string& fixedFolder();
    bool open();
    void close();
    void startNextPart();
    void removeOldFiles() const;

    std::mutex m_mutex;
    std::string m_name = "program";
    std::string m_product = "corvane";
    std::string m_folder;
    std::string m_path;
    int m_file = -1;
    int m_process = 0;
    size_t m_size = 0;
    bool m_failed = false;
};
