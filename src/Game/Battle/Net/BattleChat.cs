using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Social.Chat;

namespace Duskroll.Battle.Net;

/// <summary>In-game chat of predefined phrases. The authority relays them to all players and to the bots, with a rate limit.</summary>
public sealed class BattleChat : InGameChatController
{
    private readonly Dictionary<short, List<DateTime>> _sentMessages = [];

    /// <summary>Window of the rate limit.</summary>
    public TimeSpan MessageTimeStep { get; init; } = TimeSpan.FromMinutes(1);

    public int MessagesPerTimeStep { get; init; } = 5;

    public override float MessageTimeStepInSec => (float)MessageTimeStep.TotalSeconds;

    public override string GetMessageFromType(InGameChatMessageType type) => type switch
    {
        InGameChatMessageType.High => Texts.Hello,
        InGameChatMessageType.Thank_You => Texts.ThankYou,
        InGameChatMessageType.Help_Me => Texts.HelpMe,
        InGameChatMessageType.Roger_That => Texts.RogerThat,
        InGameChatMessageType.Focus => Texts.Focus,
        InGameChatMessageType.Cover => Texts.Cover,
        InGameChatMessageType.Good_Job => Texts.GoodJob,
        InGameChatMessageType.Sorry => Texts.Sorry,
        _ => "",
    };

    public override void PostMessage(InGameChatMessage message)
    {
        var manager = App.NetworkManager;
        if (manager.LocalClient?.Connection is not { IsReady: true } connection)
            manager.NotifyMessageReceived(message);
        else if (MaySend(message.NetworkId, MessagesPerTimeStep))
            connection.Send(BattleMessages.ChatFromPlayer, message, BattleMessages.EventChannel);
    }

    public override float TimeToNextMessage(short networkId) =>
        _sentMessages.TryGetValue(networkId, out var times) && times.Count >= MessagesPerTimeStep
            ? (float)(MessageTimeStep - (App.ServerTime - times[^1])).TotalSeconds
            : 0;

    /// <summary>Handles a phrase that the authority received. Allows one more than the player's game does, since their clocks
    /// differ.</summary>
    public void OnServerReceiveMessage(InGameChatMessage message)
    {
        if (!MaySend(message.NetworkId, MessagesPerTimeStep + 1))
            return;
        // Bots' replies are sent to everybody, too.
        foreach (var bot in App.NetworkManager.ValidBotControllers)
        {
            if (bot.UserId != message.NetworkId)
                bot.Get<Controller>()?.OnChatMessageReceived(message, SendMessageToClients);
        }
        SendMessageToClients(message);
    }

    private static void SendMessageToClients(InGameChatMessage message) =>
        App.NetworkManager.Server?.SendToAll(BattleMessages.Chat, message, BattleMessages.EventChannel);

    /// <summary>Records a message (newest first) and returns true, unless the rate limit is reached.</summary>
    private bool MaySend(short who, int most)
    {
        if (!_sentMessages.TryGetValue(who, out var times))
            _sentMessages[who] = times = [];
        var now = App.ServerTime;
        if (times.Count >= most)
        {
            if (now - times[^1] <= MessageTimeStep)
                return false;
            times.RemoveAt(times.Count - 1);
        }
        times.Insert(0, now);
        return true;
    }
}
