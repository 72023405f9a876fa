#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>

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

  std::unique_ptr<engine::Socket> connect(const std::string& host, int port,
                                          const engine::SocketOptions& options,
                                          engine::SocketEvents events) override {
    if (swallowsAttempts) return std::make_unique<SilentSocket>();
    const auto pass = [this, data = events.data](std::string_view bytes) {
      change ? data(change(bytes)) : data(bytes);
    };
    events.data = {this, pass};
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
};
