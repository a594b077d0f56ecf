#pragma once

#include <functional>
#include <string>

#include "engine/Picture.h"
#include "ui/base/UICanvas.h"

class Image;
class Text;

struct LevelResult;

// What all results share: the banner, and the way out. A press of Home, Next or Replay may first ask for tracking or a
// rating, or show an advert; then the button's own step follows. The hub has granted everything before a result is
// shown.
class ResultPopup : public UICanvas {
 public:
  FIELDS(UICanvas, m_Title, m_BGSprites, m_TitleEffects, m_TextTitle, m_TitleLight)
  HANDLERS(UICanvas, OnHome, OnNext, OnReplay, OnOpenUpgradeShop)

  void Created() override;
  void OnClose() override;
  void OnBack() override { OnHome(); }

  virtual void SetupResult(const LevelResult& result) {} // before it is shown
  virtual void OnHome();
  virtual void OnNext();
  virtual void OnReplay();
  void OnOpenUpgradeShop();
  void CallbackReplay(); // the details of the same level
  void OnShowCrossAds();
  void OnHideCrossAds();

 protected:
  enum class RateRule { FULL, COUNTER, NONE };
  explicit ResultPopup(RateRule rateRule = RateRule::FULL, bool asksTracking = false)
      : m_RateRule(rateRule), m_AsksTracking(asksTracking) {}

  void Leave(std::function<void()> action);
  bool Asks(const std::function<void()>& action); // for tracking or a rating; the answer leads to the action
  static void GoHome();
  static void GoHomeTo(UIID screen); // which opens there
  void ShowBanner(bool isWin);
  // CountUp for whole numbers.
  static Routine Count(Ref<Text> label, double from, double to, int steps, double pause, std::string before = "",
                       std::string after = "");
  static void Ping(const Ref<Text>& label); // it's done
  bool IsShowRate();                        // counts the press, too

  bool _IsWin = false;
  int currentLevel = 0, _playCount = 0;

 private:
  RateRule m_RateRule;
  bool m_AsksTracking;
  Ref<Image> m_Title;
  std::vector<Picture> m_BGSprites{Picture("panel-title-yellow"), Picture("panel-title-red")}; // won and lost
  std::vector<Ref<Object>> m_TitleEffects;                                                     // the same
  Ref<Text> m_TextTitle;
  Ref<Object> m_TitleLight; // a defeat has none
};
