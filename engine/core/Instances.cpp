/*
 * Compiles once what the header declares extern; the two lists must match.
 */
#include "engine/core/Instances.h"

template class std::basic_string<char>;
template class std::vector<int>;
template class std::vector<std::string>;
template class std::map<int, int>;
template class std::set<int>;
template class std::function<void()>;
