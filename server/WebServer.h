#pragma once

#include <asio/ip/tcp.hpp>
#include <asio/steady_timer.hpp>
#include <functional>
#include <map>
#include <string>

namespace server {

struct WebRequest {
  std::string method;
  std::string path;
  std::map<std::string, std::string> query;
  std::map<std::string, std::string> headers;  // names in lower case
  std::string body;

  /// A value of the query; empty when it isn't there.
  std::string value(const std::string& name) const;
};

struct WebReply {
  int status = 200;
  std::string body;
  std::map<std::string, std::string> headers;
  /// The connection breaks after so many bytes of the body.
  std::size_t cut = std::string::npos;
};

/// A small HTTP server on the loopback interface, for one program's own requests.
class WebServer {
 public:
  /// Sends the reply: at once, later or never.
  using Answer = std::function<void(const WebReply&)>;
  using Handle = std::function<void(const WebRequest&, const Answer&)>;

  /// Port 0 takes a free one.
  WebServer(asio::io_context& context, unsigned short port, Handle handle);
  unsigned short port() const { return acceptor_.local_endpoint().port(); }

 private:
  void accept();

  asio::ip::tcp::acceptor acceptor_;
  asio::steady_timer pause_;
  Handle handle_;
};

}  // namespace server
