namespace Duskroll.Social.Chat;

// Members that the HUD needs.
public abstract partial class InGameChatController
{
    /// <summary>Window of the rate limit, in seconds.</summary>
    public abstract float MessageTimeStepInSec { get; }

    public abstract string GetMessageFromType(InGameChatMessageType type);

    public abstract void PostMessage(InGameChatMessage message);

    /// <summary>Seconds until a player may send again; 0 or less for now.</summary>
    public abstract float TimeToNextMessage(short networkId);
}
