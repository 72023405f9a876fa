#pragma once

/// What an animated figure is made of.
namespace ActorType {
enum Type {
  image = 1,
  spine = 2,
  seqframe = 3,
  armature = 4,
  mode3D = 5,
  particle = 6,
};
}  // namespace ActorType
