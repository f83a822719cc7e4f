namespace Duskroll.Social.Chat;

// What the battle's overlay asks of it.
public abstract partial class InGameChatController
{
    /// <summary>How long the time is in which a player may only say so much, in seconds.</summary>
    public abstract float MessageTimeStepInSec { get; }

    public abstract string GetMessageFromType(InGameChatMessageType type);

    public abstract void PostMessage(InGameChatMessage message);

    /// <summary>Seconds until that player may speak again; 0 or less for now.</summary>
    public abstract float TimeToNextMessage(short networkId);
}
