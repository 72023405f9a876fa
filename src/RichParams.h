#pragma once

#include <vector>

#include "util/RichMessage.h"

/// The elements that a parameter becomes inside a text of a style: one, but for lists of attributes.
std::vector<RichElement> parseParam(const RichParam& param, int contentType);
