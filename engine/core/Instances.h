#pragma once

// What nearly every file uses of the standard library's templates is compiled once, in Instances.cpp.

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

extern template class std::basic_string<char>;
extern template class std::vector<int>;
extern template class std::vector<std::string>;
extern template class std::map<int, int>;
extern template class std::set<int>;
extern template class std::function<void()>;
