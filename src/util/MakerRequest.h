#pragma once

#include <map>
#include <string>
#include <vector>

/// The form of a request to the maker's web service.
struct MakerRequest {
  using Values = std::map<std::string, std::string>;

  std::string path;
  /// The names in the query, in their order; those without a value are left out.
  std::vector<std::string> query;
  /// The names whose values the signature, named "flag" in the query, covers.
  std::vector<std::string> signedNames;

  /// The whole address below a base address.
  std::string makeAddress(const std::string& base, Values values, const std::string& salt) const;
};
