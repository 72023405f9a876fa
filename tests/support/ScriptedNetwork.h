#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Engine.h"
#include "engine/system/Network.h"

/// The device's network, but for what a test lets go wrong in it. Every `TestEngine` has one.
class ScriptedNetwork : public engine::Network, public engine::Object {
 public:
  explicit ScriptedNetwork(std::unique_ptr<engine::Network> real) : real_(std::move(real)) {}
  static ScriptedNetwork& get() { return dynamic_cast<ScriptedNetwork&>(engine::network()); }

  /// Nobody answers attempts to connect, not even by refusing them.
  bool swallowsAttempts = false;
  /// What becomes of the bytes that arrive.
  std::function<std::string(std::string_view bytes)> change;
  /// What others send arrives only once the line goes on. What the client sends goes out all the same.
  void stall() { isStalled_ = true; }
  void goOn() {
    isStalled_ = false;
    for (const engine::Callback& arrive : std::exchange(late_, {})) arrive();
  }

  std::unique_ptr<engine::Socket> connect(const std::string& host, int port,
                                          const engine::SocketOptions& options,
                                          engine::SocketEvents events) override {
    if (swallowsAttempts) return std::make_unique<SilentSocket>();
    const auto receive = [this, data = events.data](std::string_view bytes) {
      const std::string arrived = change ? change(bytes) : std::string(bytes);
      if (!isStalled_) return data(arrived);
      late_.push_back({this, [data, arrived] { data(arrived); }});
    };
    if (events.data) events.data = {this, receive};
    return real_->connect(host, port, options, std::move(events));
  }
  void resolve(const std::string& host, engine::Handler<void(const std::string&)> done) override {
    real_->resolve(host, std::move(done));
  }
  bool poll() override { return real_->poll(); }

 private:
  struct SilentSocket : engine::Socket {
    bool write(std::string) override { return false; }
    void close() override {}
  };

  std::unique_ptr<engine::Network> real_;
  bool isStalled_ = false;
  std::vector<engine::Callback> late_;
};
