#include "GameClass.h"
#include "data/LoginCom.h"
#include "plateform/SceneView.h"
#include "types/CommType.h"

namespace {

/// Where the player signs in and chooses a server.
class LoginView : public SceneView {
 protected:
  void onCreate() override { Game->loginCom->openLoginFront(); }
};

const ScenePackage loginViewPackage(SCENCE_ID::LOGIN, [] { return std::make_shared<LoginView>(); });

}  // namespace
