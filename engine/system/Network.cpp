/*
 * Connects sockets and looks up host names with asio, whose handlers run inside `poll`. A
 * connection starts with a lookup, whose handler passes the addresses on to the Connection. The
 * socket handed to the caller shares that Connection, while the network keeps only a weak
 * reference, to ask whether it is busy.
 */
#include "engine/system/Network.h"

#include <linux/sockios.h>
#include <netinet/tcp.h>
#include <sys/ioctl.h>

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <thread>
#include <vector>

#include "engine/core/Guard.h"
#include "engine/system/Connection.h"
#include "engine/system/Delivery.h"

namespace engine {

using asio::ip::tcp;

bool isDelivering(tcp::socket& socket) {
  const int handle = socket.native_handle();
  const int atOnce = 1;
  int unconfirmed = 0;
  // Linux doesn't keep this setting for good, so it is made anew at each call.
  setsockopt(handle, IPPROTO_TCP, TCP_QUICKACK, &atOnce, sizeof(atOnce));
  return ioctl(handle, SIOCOUTQ, &unconfirmed) == 0 && unconfirmed > 0;
}

namespace {

using Addresses = tcp::resolver::results_type;

class TcpSocket : public Socket {
 public:
  explicit TcpSocket(std::shared_ptr<Connection> connection) : connection_(std::move(connection)) {}
  // The Connection can outlive its socket, for instance while a lookup handler still holds it, so
  // it has to be told.
  ~TcpSocket() override { connection_->end(); }
  bool write(std::string bytes) override { return connection_->write(std::move(bytes)); }
  void close() override { connection_->close(); }

 private:
  std::shared_ptr<Connection> connection_;
};

class AsioNetwork : public Network {
 public:
  ~AsioNetwork() override {
    // A lookup can take seconds to end, and its thread is waited for: not by whoever quits.
    if (lookups_ > 0) std::thread([context = std::move(context_)] {}).detach();
  }

  std::unique_ptr<Socket> connect(const std::string& host, int port, const SocketOptions& options,
                                  SocketEvents events) override {
    const auto connection = std::make_shared<Connection>(*context_, options, std::move(events));
    // The handler shares ownership, which keeps the Connection alive until the lookup answers,
    // even if the socket is gone by then.
    lookUp(host, std::to_string(port), [connection](std::error_code error, const Addresses& found) {
      connection->connect(error, {found.begin(), found.end()});
    });
    connections_.push_back(connection);
    return std::make_unique<TcpSocket>(connection);
  }

  void resolve(const std::string& host, Handler<void(const std::string&)> done) override {
    lookUp(host, "", [done](std::error_code error, const Addresses& found) {
      // Takes the first address of those found; a failed lookup gives the empty text.
      guarded([&] { done(error ? std::string() : found->endpoint().address().to_string()); });
    });
  }

  bool poll() override {
    // A peer that never stops sending must not hold up the frame.
    constexpr int kMostSteps = 256;
    int steps = 0;
    // A context that ran out of work counts as stopped and would run nothing more without this.
    context_->restart();
    while (steps < kMostSteps && context_->poll_one() > 0) ++steps;

    // Read after the handlers have run, so lookups they started count. When the limit cut the
    // steps short, this answers true and the rest follows at the next call.
    bool isBusy = steps > 0 || lookups_ > 0;
    std::erase_if(connections_, [&isBusy](const auto& weak) {
      const auto connection = weak.lock();
      if (connection) isBusy |= connection->isBusy();
      return !connection;
    });
    return isBusy;
  }

 private:
  template <class Done>
  void lookUp(const std::string& host, const std::string& port, Done done) {
    // Held by its own handler, because a resolver that is destroyed cancels its lookup.
    const auto resolver = std::make_shared<tcp::resolver>(*context_);
    ++lookups_;
    resolver->async_resolve(host, port,
                            [this, resolver, done](std::error_code error, const Addresses& found) {
                              --lookups_;
                              done(error, found);
                            });
  }

  // On the heap, so that the destructor can hand it to a thread that outlives this object.
  // Handlers still waiting there are destroyed without being run, so their `this` is not used.
  std::shared_ptr<asio::io_context> context_ = std::make_shared<asio::io_context>();
  std::vector<std::weak_ptr<Connection>> connections_;
  int lookups_ = 0;
};

}  // namespace

std::unique_ptr<Network> makeNetwork() { return std::make_unique<AsioNetwork>(); }

}  // namespace engine
