#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

// The small messages that several screens share; their texts stand in their templates.
namespace game {
class InformationPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<InformationPanel> inst;
  engine::Wired<engine::Image> bckgImage{this, "bckgImage"};
  engine::Wired<engine::Text> mainText{this, "mainText"};
  engine::Wired<engine::Object> acceptButton{this, "acceptButton"};
  engine::Wired<engine::Text> cancelButton{this, "cancelButton"};

  void ShowInformation(const std::string& message, int numberOfButtons,
                       const std::string& secondButtonString = "", int cancelButtonActionNumber = 0);
  void CancelButtonAction(int actionNumber);
  bool HasAnAcceptButtonActif() const { return acceptButton->activeSelf(); }
  void AcceptButton();
  void CancelButton();
  void Created() override { inst = this; }

 private:
  void Close();
  int cancelAction = 0;
};

class ConnectionPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<ConnectionPanel> inst;
  void Accept();
  void Created() override { inst = this; }
};

class NoMultiplayerAvailablePanel : public engine::Behaviour {
 public:
  inline static engine::Ref<NoMultiplayerAvailablePanel> inst;
  void Accept();
  void Created() override { inst = this; }
  void Enabled() override;

 private:
  engine::Wired<engine::Text> mainText{this, "mainText"};
};

class UpdatePanel : public engine::Behaviour {
 public:
  inline static engine::Ref<UpdatePanel> inst;
  inline static bool showObligatedText = false;  // The update is required for online play.
  engine::Wired<engine::Text> mainText{this, "mainText"};
  engine::Wired<engine::Object> offer{this, "UpdatePanelOffer"};  // of the download page, if there is one
  engine::Wired<engine::Object> closeButton{this, "UpdatePanelClose"};
  void Accept();
  void CloseUpdate();
  void Created() override;
  void Refreshed() override;
  void Disabled() override { showObligatedText = false; }
};

class ResetTutorialConfirmationPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<ResetTutorialConfirmationPanel> inst;
  void ResetTutorials();
  void CancelResetTutorials();
  void Created() override { inst = this; }
};

class QuitGamePanel : public engine::Behaviour {
 public:
  inline static engine::Ref<QuitGamePanel> inst;
  void QuitGame();
  void CancelQuitGame();
  void Created() override { inst = this; }
  void Enabled() override;

 private:
  engine::Wired<engine::Text> mainText{this, "mainText"};
};

// It is part of the logo scene; in the hub it is a popup that slides in from the right.
class DisclaimerPanel : public engine::Behaviour {
 public:
  void CloseDisclaimer();
  void Enabled() override;
  void Frame() override;
};

// Shows the state of the cloud save.
class SaveIconPanel : public engine::Behaviour {
 public:
  engine::Wired<engine::Image> saveImage{this, "saveImage"};
  engine::Wired<engine::Text> saveText{this, "saveText"};
  void Enabled() override;
  void Frame() override;

 private:
  int lastState = -1;
  float waitTime = 0;  // Seconds since the game was saved.
};
}  // namespace game
