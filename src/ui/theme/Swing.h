#pragma once

/// Runs to and fro between 0 and an end, as the pointers of both games do. It turns back once it has passed
/// an end.
class Swing {
 public:
  explicit Swing(double end) : end_(end) {}

  void begin() { place_ = 0; }
  void move(double way) {
    const double next = place_ + way * direction_;
    if (isInside(place_) && !isInside(next)) direction_ = -direction_;
    place_ = next;
  }
  double getPlace() const { return place_ < 0 ? 0 : place_ > end_ ? end_ : place_; }

 private:
  bool isInside(double place) const { return place >= 0 && place <= end_; }

  double end_;
  double place_ = 0;
  double direction_ = 1;
};
