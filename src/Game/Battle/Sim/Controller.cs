using static Duskroll.Social.Chat.InGameChatController;

namespace Duskroll.Battle.Sim;

/// <summary>Drives something, once a frame. It is switched on by being bound.</summary>
public abstract class Controller : Component
{
    protected Controller() => Enabled = false;

    public Controllable? Controllable { get; private set; }

    public void RegisterControlable(Controllable controllable)
    {
        Controllable = controllable;
        Enabled = true;
    }

    /// <summary>Somebody said something in the battle; an answer is posted to everybody.</summary>
    public virtual void OnChatMessageReceived(InGameChatMessage message, Action<InGameChatMessage> postMessage) { }

    protected override void OnFrame() => Process();

    protected abstract void Process();
}
