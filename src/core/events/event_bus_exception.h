#pragma once

#include <exception>
#include <stdexcept>
#include <string>
#include <utility>

namespace core {

// A call that the event bus or one of its containers refuses.
class EventBusException : public std::runtime_error {
public:
    explicit EventBusException(const std::string& message = "", std::exception_ptr inner = {})
        : std::runtime_error(message)
        , InnerException(std::move(inner)) {}

    std::exception_ptr InnerException;
};

}
