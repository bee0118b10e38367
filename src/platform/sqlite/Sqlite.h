#pragma once

#include "platform/LibraryFunction.h"

#include <sqlite3.h>

// SQLite's functions without their prefix. The library is loaded when one of them is called first, so
// programs without a database start without it.
namespace sqlite {

#define CORVANE_SQLITE(name)                                                                                 \
    inline LibraryFunction<decltype(::sqlite3_##name)> name("libsqlite3.so.0", "sqlite3_" #name);
CORVANE_SQLITE(backup_finish)
CORVANE_SQLITE(backup_init)
CORVANE_SQLITE(backup_step)
CORVANE_SQLITE(bind_blob)
CORVANE_SQLITE(bind_double)
CORVANE_SQLITE(bind_int)
CORVANE_SQLITE(bind_int64)
CORVANE_SQLITE(bind_null)
CORVANE_SQLITE(bind_parameter_count)
CORVANE_SQLITE(bind_text)
CORVANE_SQLITE(busy_timeout)
CORVANE_SQLITE(changes)
CORVANE_SQLITE(close)
CORVANE_SQLITE(close_v2)
CORVANE_SQLITE(column_blob)
CORVANE_SQLITE(column_bytes)
CORVANE_SQLITE(column_count)
CORVANE_SQLITE(column_double)
CORVANE_SQLITE(column_int)
CORVANE_SQLITE(column_int64)
CORVANE_SQLITE(column_name)
CORVANE_SQLITE(column_text)
CORVANE_SQLITE(column_type)
CORVANE_SQLITE(errcode)
CORVANE_SQLITE(errmsg)
CORVANE_SQLITE(errstr)
CORVANE_SQLITE(exec)
CORVANE_SQLITE(finalize)
CORVANE_SQLITE(get_autocommit)
CORVANE_SQLITE(open16)
CORVANE_SQLITE(open_v2)
CORVANE_SQLITE(prepare_v2)
CORVANE_SQLITE(reset)
CORVANE_SQLITE(step)
CORVANE_SQLITE(total_changes)
#undef CORVANE_SQLITE

} // namespace sqlite
