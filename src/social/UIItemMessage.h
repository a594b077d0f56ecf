#pragma once

#include <vector>

#include "engine/Controls.h"
#include "social/PlayerMessageData.h"

// A chat message: who wrote it, when, and its text, emoji or invitation. A tap on the face opens the player's card. Its
// templates are "MessageRow" and "OwnMessageRow".
class UIItemMessage : public Component {
 public:
  FIELDS(Component, ImgAvatar, TxtPlayerName, TxtMessage, TxtTime, ImgEmoji, BtnAddFriend, BtnBlock, InviteRequestPanel,
         txtKind, txtLevel, txtCmbPower, txtAmount, imgCurrency, BtnJoin)
  HANDLERS(Component, ShowFriend, AddFriend, Block, GoInvite)

  void Setup(const PlayerMessageData& pmd);
  const PlayerMessageData& Message() const { return pMessageData; }
  void SetPVPButtonStatus(bool check); // nobody joins his own invitation, or one that was taken back
  void SetupFriend();                  // whether the player may still be made a friend
  void ShowFriend();
  void AddFriend();
  void Block();
  void GoInvite(); // into the room

 private:
  void ShowInvitation();
  void JoinCoop();
  void JoinDuel();
  bool IsMine() const;

  PlayerMessageData pMessageData;
  Ref<Image> ImgAvatar, ImgEmoji, imgCurrency;
  Ref<Text> TxtPlayerName, TxtMessage, TxtTime, txtKind, txtLevel, txtCmbPower, txtAmount;
  Ref<Button> BtnAddFriend, BtnBlock, BtnJoin;
  Ref<Object> InviteRequestPanel;
};

// The messages of one channel or conversation, the newest below. The oldest go when there are too many.
class ChatList : public Component {
 public:
  FIELDS(Component, m_Own, m_Other, m_TextNothing)
  void Add(const PlayerMessageData& message);
  void Clear();
  void Drop(const std::string& sender);
  std::string LastText() const; // the newest; emojis don't count
  void EachFrame() override;
  template <class Call>
  void ForEach(Call call) {
    for (const Ref<UIItemMessage>& row : m_Rows)
      if (row) call(*row);
  }

 private:
  Ref<UIItemMessage> m_Own, m_Other; // what rows are copied from
  std::vector<Ref<UIItemMessage>> m_Rows;
  Ref<Object> m_TextNothing; // in place of rows
  bool m_IsAtEnd = true;     // who reads what was said before isn't torn away from it
  double m_Height = 0;
};

// A button that opens a room and invites others into it.
class UIItemRequest : public Component {
 public:
  FIELDS(Component, type, bossType, Amount, Currency)
  HANDLERS(Component, Post)
  void SetStake(int stake, bool isInGems);
  void Post();

 private:
  CommandInviteType type = CommandInviteType::INVITE_PVP;
  int amount = 0, bossType = 1;
  bool isGem = false;
  Ref<Text> Amount;
  Ref<Image> Currency;
};
