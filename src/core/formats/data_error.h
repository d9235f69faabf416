#pragma once

#include <stdexcept>

// Data from outside that can't be read: what and where, in words for the log.
struct DataError : std::runtime_error {
    using std::runtime_error::runtime_error;
};
