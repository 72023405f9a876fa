#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Handler.h"

namespace engine {

struct SocketOptions {
  double connectTimeout = 10;  // seconds until a host that doesn't answer counts as failed
  bool keepAlive = true;
  int keepAliveIdle = 30;       // seconds until the first probe
  int keepAliveInterval = 8;    // seconds between probes
  int keepAliveCount = 3;       // unanswered probes until the connection counts as lost
  double deliveryTimeout = 20;  // seconds until it does because nobody confirms what was written
};

/// What a socket reports, always from the main thread.
struct SocketEvents {
  Callback connected;
  Handler<void(std::string_view)> data;
  /// Once for each connection that was made, also when `close` ends it, and then inside that call.
  Callback closed;
  /// The connection could not be made, or broke. No `closed` follows.
  Handler<void(const std::string& reason)> failed;
};

/// Reports nothing once it is gone.
class Socket {
 public:
  virtual ~Socket() = default;
  /// Queues the bytes; false when the socket is not connected.
  virtual bool write(std::string bytes) = 0;
  /// Reports `closed` before it returns if the socket was connected. Nothing is reported afterwards.
  virtual void close() = 0;
};

/// Sockets and host names. Nothing here ever blocks.
class Network {
 public:
  virtual ~Network() = default;
  virtual std::unique_ptr<Socket> connect(const std::string& host, int port, const SocketOptions& options,
                                          SocketEvents events) = 0;
  /// Answers with an address as text, or with the empty text.
  virtual void resolve(const std::string& host, Handler<void(const std::string& address)> done) = 0;
  /// Reports what has happened since the last call. Answers whether something is under way that ends soon:
  /// lookups, connection attempts, bytes that have yet to arrive.
  virtual bool poll() = 0;
};

std::unique_ptr<Network> makeNetwork();

}  // namespace engine
