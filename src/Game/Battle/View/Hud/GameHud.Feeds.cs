/*
 * Turns battle events and chat messages into feed lines, coloured by whether a tank is on the
 * local player's team. Chat runs in a circle: SendMessage posts through the chat controller and
 * blocks the button, NewInGameMessage writes the lines that the network manager reports, and
 * CoolChatDown frees the button when the wait is over. SetupChat must come first, for without a
 * controller both sending and receiving return at once.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Engine.Text;
using Duskroll.Social.Chat;

namespace Duskroll.Battle.View.Hud;

// What happens around the player, what players call to one another, and accolades.
public sealed partial class GameHud
{
    /// Until the scores come.
    private const float KillerTime = 0.8f + ExplosionTime;

    private InGameChatController? _inGameChat;
    private float _timeToNextMsg;
    /// <summary>
    /// Divisor of the fill in CoolChatDown; it starts at 1 so that it is not zero before SetupChat
    /// sets it.
    /// </summary>
    private float _msgTimeStepInSec = 1;

    public void BattleLogKilled(TankController killer, TankController victim, TankController? assistant)
    {
        var helped = assistant == null ? $"<color=\"#{TeamsColor.AlliesHex}\"></color>" : Colored(assistant, " + ");
        if (killer.IsLocalPlayer)
            _sightAim.MarkHit(HitMark.Kind.Destroyed);
        // Once the battle is decided, the plate would come in the way of its end.
        if (victim.IsLocalPlayer && !_isDecided)
            _killerPlate.Show(killer, KillerTime);
        _killFeed.AddLine($"{Colored(killer)}{helped} <size=30>{Texts.Destroyed}</size> {Colored(victim)}");
    }

    public void BattleLogJoinedLeft(TankController tank, bool joined)
    {
        // Who left for good may have no side any more.
        _joinLeftFeed.AddLine($"{Colored(tank)} <size=30>{(joined ? Texts.Joined : Texts.Left)}</size>");
    }

    /// Single hits are no news.
    public void BattleLogHit(string who, string target) { }

    public void ShowKillFeed() => _killFeed.Active = true;

    public void HideKillFeed() => _killFeed.Active = false;

    public void SetupChat(InGameChatController controller)
    {
        _inGameChat = controller;
        // Removed before it is added, so that a repeated setup does not write each message twice.
        _networkManager.ReceivedMessageEvent -= NewInGameMessage;
        _networkManager.ReceivedMessageEvent += NewInGameMessage;
        foreach (var item in _chatPanelWindow.Items)
            item.Setup(controller.GetMessageFromType(item.MsgType));
        _msgTimeStepInSec = controller.MessageTimeStepInSec;
        _gameTimeChatButton.Active = _gameTimePanel.Active;
    }

    public void SendMessage(InGameChatController.InGameChatMessageType type)
    {
        if (_inGameChat == null)
            return;
        _inGameChat.PostMessage(new(_localPlayerId, type));
        // The wait is asked for after posting, so that this message can count. A negative answer
        // means no wait and becomes 0.
        _timeToNextMsg = MathF.Max(0, _inGameChat.TimeToNextMessage(_localPlayerId));
        BlockChat(_timeToNextMsg > 0);
    }

    public void NewInGameMessage(InGameChatController.InGameChatMessage message)
    {
        // A message whose sender has no tank here is dropped, as there is neither a name nor a
        // side to show.
        if (_inGameChat == null || _networkManager.TankControllerFromId(message.NetworkId) is not { } sender)
            return;
        _chatFeed.AddLine($"{Colored(sender)}: {_inGameChat.GetMessageFromType(message.MessageType)}");
    }

    public void ChatButtonPressed()
    {
        if (_chatPanelWindow.IsOpen)
        {
            _chatPanelWindow.Close();
            _battleAudio.PlayPopUpClose();
            return;
        }
        _chatPanelWindow.Open();
        _battleAudio.PlayPopUpOpen();
    }

    public void ShowAccolade(KillAccolades accolade, int score, string message) =>
        _accoladesManager.ShowAccolade(accolade, score, message);

    public void EnableAccolade() => _accoladesManager.Enabled = true;

    public void DisableAccolade() => _accoladesManager.Enabled = false;

    /// <summary>
    /// Nicknames go into lines with markup, so they are escaped; otherwise a name holding a tag
    /// could change the line's look. A missing profile gives an empty name.
    /// </summary>
    private static string NameOf(TankController tank) => Markup.Escape(tank.UserProfile?.Nickname ?? "");

    /// <summary>
    /// Whatever is not the local team gets the enemies' colour, also a tank without a side. Needs
    /// SetLocalPlayer to have stored the team.
    /// </summary>
    private string Colored(TankController tank, string before = "") =>
        $"<color=\"#{(tank.Team == _localPlayerTeam ? TeamsColor.AlliesHex : TeamsColor.EnemysHex)}\">{before}{NameOf(tank)}</color>";

    private void CoolChatDown()
    {
        if (_timeToNextMsg <= 0)
            return;
        _timeToNextMsg -= Clock.Delta;
        // The share of the wait that is left: 1.5 of 3 seconds fills half.
        _blockChatButton.FillAmount = _timeToNextMsg / _msgTimeStepInSec;
        if (_timeToNextMsg > 0)
            return;
        // The last step may go below zero; setting it to 0 lets the check at the top end further
        // calls.
        _timeToNextMsg = 0;
        BlockChat(false);
    }

    private void BlockChat(bool blocked)
    {
        _gameTimeChatButton.Interactable = !blocked;
        _blockChatButton.Active = blocked;
    }
}
