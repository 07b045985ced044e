#pragma once

#include <string>
#include <string_view>
#include <vector>

// Letters of the ASCII alphabet only, whatever the language of the machine.
bool EqualsIgnoringCase(std::string_view a, std::string_view b);
std::string ToLower(std::string_view text);

std::vector<std::string> Split(std::string_view text, char separator);
std::string Join(const std::vector<std::string>& parts, std::string_view separator);
std::string Trim(std::string_view text);
std::string ReplaceAll(std::string text, std::string_view from, std::string_view to);

// The shortest text that reads back as the same number, with a decimal point in every language.
std::string NumberText(float value);
std::string NumberText(double value);
