using Duskroll.Battle.Net;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.Skills;

/// <summary>A piece of behaviour that rides on a tank for the tank's whole life. The side that decides does what the skill does, and
/// tells the others when it goes on and off; what is seen of it hangs below it and listens to its events.</summary>
public abstract class SkillControllerBase : Component, ISkillController
{
    private TankNetworkManager? _reports;

    /// <summary>The tank and the record are known from here on.</summary>
    public event Action? Readied;

    public event Action? Activated;

    public event Action? Deactivated;

    public TankController Tank { get; private set; } = null!;

    public SkillData Data { get; private set; } = null!;

    public SkillClassify Classify { get; init; }

    public virtual void SetUp(TankController tank, SkillData data)
    {
        Tank = tank;
        Data = data;
        Readied?.Invoke();
        OnReady();
    }

    /// <summary>The tank gives the skill up.</summary>
    public virtual void Dispose() { }

    protected virtual void OnReady() { }

    protected override void OnDestroyed() => UnlistenActivation();

    /// <summary>Lets the skill's effects play when the authority says that it goes on or off.</summary>
    protected void ListenActivation()
    {
        UnlistenActivation();
        _reports = App.NetworkManager;
        _reports.SkillActivationEvent += OnServerActivation;
    }

    protected void UnlistenActivation()
    {
        if (_reports != null)
            _reports.SkillActivationEvent -= OnServerActivation;
        _reports = null;
    }

    /// <summary>Tells everybody that the skill went on or off. On a client, which is told itself, it does nothing.</summary>
    protected void NotifyActivation(bool active)
    {
        if (Tank.Role.IsServer)
            App.NetworkManager.SkillActivation(Tank, active);
        else if (Tank.OfflinePlay)
            InvokeEvents(active);
    }

    private void OnServerActivation(short targetId, bool active)
    {
        if (targetId == Tank.UserId)
            InvokeEvents(active);
    }

    private void InvokeEvents(bool active) => (active ? Activated : Deactivated)?.Invoke();
}
