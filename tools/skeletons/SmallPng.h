#pragma once

#include <string>

#include "engine/draw/Png.h"

/// A PNG file with 256 colours, chosen for this picture: a third of the size, and quicker to load.
std::string writeSmallPng(const engine::Image& image);
