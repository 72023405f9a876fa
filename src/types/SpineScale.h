#pragma once

/// How large skeletal figures are in different places.
namespace SpineScale {
constexpr float emoji = 0.7F;
constexpr float other = 0.6F;
constexpr float story = 0.8F;
}  // namespace SpineScale
