#pragma once

#include <mutex>
#include <string>

// The log file of this process, in the user's state folder. Each line is written immediately, so a crash
// loses no lines. A full file is renamed and replaces the previous one. If there are too many files of
// processes that have ended, the oldest ones are deleted.
class LogFile
{
public:
    // Returns the object. It is never destroyed, because threads can write until the process has ended.
    static LogFile& instance();

    void setName(const std::string& name);
    void setProduct(const std::string& product);
    // Returns the folder of the log files, which doesn't change after the first call.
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
