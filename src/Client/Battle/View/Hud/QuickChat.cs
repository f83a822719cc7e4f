/*
 * Connects the chat button and phrase window to the battle's chat, and received messages to the
 * feed. Setup must come first: until then Say and ShowMessage do nothing. Say posts a phrase and
 * starts the cooldown, which OnFrame counts down while the shade on the button shrinks. Messages
 * return through the network manager's event, also subscribed in Setup.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Social.Chat;

namespace Duskroll.Battle.View.Hud;

/// <summary>Quick chat: its button, the phrases and the received messages. The button has a cooldown after each phrase.</summary>
public sealed class QuickChat : Component
{
    public const Key OpenKey = Key.T;

    private HudButton _gameTimeChatButton = null!;
    private Image _blockChatButton = null!;
    private ChatPanelWindow _chatPanelWindow = null!;
    private TextFeed _chatFeed = null!;
    private TankNetworkManager? _battle;
    private InGameChatController? _inGameChat;
    /// <summary>
    /// Seconds left of the cooldown; 0 while the button is free.
    /// </summary>
    private float _timeToNextMsg;
    private float _msgTimeStepInSec = 1;

    public required BattleAudio Audio { get; init; }

    /// <summary>Formats the sender's name for the feed.</summary>
    public required Func<TankController, string> NameOf { get; init; }

    /// <summary>Called with the selected phrase.</summary>
    public required Action<InGameChatController.InGameChatMessageType> Chosen { init => _chatPanelWindow.SendMessage = value; }

    public Button Button => _gameTimeChatButton;

    public ChatPanelWindow Phrases => _chatPanelWindow;

    public TextFeed Feed => _chatFeed;

    /// <summary>False in battles without a chat.</summary>
    public bool IsThere => _inGameChat != null;

    public void Setup(InGameChatController controller)
    {
        _inGameChat = controller;
        _battle = App.NetworkManager;
        // Removing the handler first keeps it from being added twice when Setup runs again, which
        // would show each message twice.
        _battle.ReceivedMessageEvent -= ShowMessage;
        _battle.ReceivedMessageEvent += ShowMessage;
        foreach (var item in _chatPanelWindow.Items)
            item.Setup(controller.GetMessageFromType(item.MsgType));
        _msgTimeStepInSec = controller.MessageTimeStepInSec;
    }

    public void Say(short playerId, InGameChatController.InGameChatMessageType type)
    {
        if (_inGameChat == null)
            return;
        _inGameChat.PostMessage(new(playerId, type));
        // Asked after posting, so that the answer takes the new message into account.
        _timeToNextMsg = MathF.Max(0, _inGameChat.TimeToNextMessage(playerId));
        Block(_timeToNextMsg > 0);
    }

    public void ShowMessage(InGameChatController.InGameChatMessage message)
    {
        // A message whose sender has no tank is dropped, since the line needs a name.
        if (_inGameChat != null && _battle?.TankControllerFromId(message.NetworkId) is { } sender)
            _chatFeed.AddLine($"{NameOf(sender)}: {_inGameChat.GetMessageFromType(message.MessageType)}");
    }

    public void Toggle()
    {
        if (_chatPanelWindow.IsOpen)
        {
            _chatPanelWindow.Close();
            Audio.PlayPopUpClose();
            return;
        }
        _chatPanelWindow.Open();
        Audio.PlayPopUpOpen();
    }

    protected override void Build()
    {
        // The initializer of Chosen writes to this window, so it has to exist by then.
        _chatPanelWindow = new ChatPanelWindow();
        _chatFeed = new TextFeed(4, () => new TextFeedLine(Look.Strong with { Size = 34 })) { Scale = 0.62f };
        _gameTimeChatButton = new HudButton("chat", OpenKey)
        {
            Clicked = Toggle,
            Children = [_blockChatButton = new Image
            {
                Anchor = Anchor.Fill, Color = Look.Night.Fade(0.6f), Fill = ImageFill.ToTop, StopsPointer = false, Active = false,
            }],
        };
    }

    protected override void OnFrame()
    {
        if (_timeToNextMsg <= 0)
            return;
        _timeToNextMsg = MathF.Max(0, _timeToNextMsg - Clock.Delta);
        // Share of the cooldown that is left: 2 of 4 seconds fill half of the button.
        _blockChatButton.FillAmount = _timeToNextMsg / _msgTimeStepInSec;
        // MathF.Max yields exactly 0 at the end, so this comparison can't miss it.
        if (_timeToNextMsg == 0)
            Block(false);
    }

    /// <summary>
    /// Otherwise the event would go on calling a destroyed component.
    /// </summary>
    protected override void OnDestroyed() => _battle?.ReceivedMessageEvent -= ShowMessage;

    private void Block(bool blocked)
    {
        _gameTimeChatButton.Interactable = !blocked;
        _blockChatButton.Active = blocked;
    }
}
