using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Social.Chat;

namespace Duskroll.Battle.Net;

/// <summary>Carries the short phrases of a battle: from its players to the authority, and from there to everybody, bots included.
/// Nobody may say too much.</summary>
public sealed class BattleChat : InGameChatController
{
    private readonly Dictionary<short, List<DateTime>> _sentMessages = [];

    /// <summary>The time in which a player may only say so much.</summary>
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

    /// <summary>A player said something to the authority of the match. It lets one phrase more through than the player's own run: their
    /// clocks differ.</summary>
    public void OnServerReceiveMessage(InGameChatMessage message)
    {
        if (!MaySend(message.NetworkId, MessagesPerTimeStep + 1))
            return;
        // Their answers reach everybody, too.
        foreach (var bot in App.NetworkManager.ValidBotControllers)
        {
            if (bot.UserId != message.NetworkId)
                bot.Get<Controller>()?.OnChatMessageReceived(message, SendMessageToClients);
        }
        SendMessageToClients(message);
    }

    private static void SendMessageToClients(InGameChatMessage message) =>
        App.NetworkManager.Server?.SendToAll(BattleMessages.Chat, message, BattleMessages.EventChannel);

    /// <summary>Notes what is said now, newest first, unless there was too much of it within the time.</summary>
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
