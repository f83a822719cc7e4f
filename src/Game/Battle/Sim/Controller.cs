using static Duskroll.Social.Chat.InGameChatController;

namespace Duskroll.Battle.Sim;

/// <summary>Drives a <see cref="Controllable"/> in every frame, once one is registered.</summary>
public abstract class Controller : Component
{
    protected Controller() => Enabled = false;

    public Controllable? Controllable { get; private set; }

    public void RegisterControlable(Controllable controllable)
    {
        Controllable = controllable;
        Enabled = true;
    }

    /// <summary>Called for each chat message in the battle; replies through <paramref name="postMessage"/> reach everybody.</summary>
    public virtual void OnChatMessageReceived(InGameChatMessage message, Action<InGameChatMessage> postMessage) { }
}
