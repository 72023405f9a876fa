#pragma once

namespace engine {

/// Where all time comes from. Tests replace it by one that they step.
class Clock {
 public:
  virtual ~Clock() = default;
  /// The device's clock: seconds since the epoch, with fractions.
  virtual double now() const = 0;
  /// Seconds since some start; never set back, and runs while the device sleeps.
  virtual double steady() const = 0;
};

class SystemClock : public Clock {
 public:
  double now() const override;
  double steady() const override;
};

/// Stands still until it is moved.
class SteppedClock : public Clock {
 public:
  explicit SteppedClock(double now = 1'700'000'000) : now_(now) {}
  double now() const override { return now_ + steady_; }
  double steady() const override { return steady_; }
  void advance(double seconds) { steady_ += seconds; }
  /// Sets the device's clock, as its user could, without touching the steady one.
  void setNow(double now) { now_ = now - steady_; }

 private:
  double now_;
  double steady_ = 0;
};

}  // namespace engine
