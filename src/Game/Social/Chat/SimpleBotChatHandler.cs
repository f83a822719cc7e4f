/*
 * Answers some messages of type High with a message of the same type, sent under the given userId.
 * The wait runs as a routine on the host, so postMessage is called one to three seconds after
 * OnChatMessageReceived has returned.
 */
using System.Collections;
using static Duskroll.Social.Chat.InGameChatController;

namespace Duskroll.Social.Chat;

/// <summary>Sometimes returns a greeting after a human-like delay.</summary>
public sealed class SimpleBotChatHandler : BotChatHandler
{
    private const float AnswerChance = 0.1f;

    public override void OnChatMessageReceived(
        Component host, short userId, InGameChatMessage message, Action<InGameChatMessage> postMessage)
    {
        var random = host.Host.Random;
        // The random value is drawn before the type is checked, so messages of other types use one
        // up, too.
        if (random.Value <= AnswerChance && message.MessageType == InGameChatMessageType.High)
            host.StartRoutine(Answer());

        IEnumerator Answer()
        {
            yield return Wait.Seconds(random.Range(1f, 3f));
            postMessage(new InGameChatMessage(userId, InGameChatMessageType.High));
        }
    }
}
