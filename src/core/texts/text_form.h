#pragma once

#include <charconv>
#include <string>
#include <type_traits>
#include <typeinfo>

// A value as text: numbers as short as they can be, records by their ToString, what is missing as nothing.
template<class T> std::string textForm(const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        return value ? "True" : "False";
    } else if constexpr (std::is_arithmetic_v<T>) {
        char text[32];
        return {text, std::to_chars(text, text + sizeof text, value).ptr};
    } else if constexpr (std::is_constructible_v<std::string, T>) {
        return std::string(value);
    } else if constexpr (requires { value.ToString(); }) {
        return value.ToString();
    } else {
        return value ? textForm(*value) : "";
    }
}

// The name of a type with its namespaces.
std::string className(const std::type_info& type);
