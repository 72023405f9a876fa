#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// What the maker says about a file that the client downloads. It stands beside the file, at the same address
/// with ".sig" after the name: a line of JSON with the fields below, and a line with its signature. The
/// setting "update_key" is the public key.
struct FileDescription {
  std::string path;  // where the file lies on its server, so that no other signed file can take its place
  std::int64_t size = 0;
  std::string sha256;
  std::string version;
  /// Of an update: the files in it that the client can't do without, by their path there.
  std::vector<FileDescription> needed;
  std::string text;  // all of this as it came, with its signature

  /// Nothing when the text isn't signed by the maker.
  static std::optional<FileDescription> read(const std::string& text);
  /// The description's address.
  static std::string getAddress(const std::string& url);
  /// Whether it is about the file at this address, which isn't older than the version.
  bool isFor(const std::string& url, const std::string& leastVersion) const;
  /// Answers what is wrong with the file; empty when it is the one described. May run beside the main thread.
  std::string check(const std::string& file) const;
};

/// Whether a file that was downloaded earlier still is what the description kept beside it says.
bool isAuthentic(const std::string& file);
