using Duskroll.Battle.Net;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.Skills;

/// <summary>Behaviour of a skill for a tank's whole life. The authority applies it and tells clients when it is activated; visual effects
/// are child objects that subscribe to the events.</summary>
public abstract class SkillControllerBase : Component, ISkillController
{
    private TankNetworkManager? _reports;

    /// <summary>Raised when Tank and Data are set.</summary>
    public event Action? Readied;

    public event Action? Activated;

    public event Action? Deactivated;

    public TankController Tank { get; private set; } = null!;

    public SkillData Data { get; private set; } = null!;

    public SkillClassify Classify { get; init; }

    /// <summary>Number of activations since the last deactivation, for skills that accumulate them.</summary>
    public virtual int Streak => 0;

    public virtual void SetUp(TankController tank, SkillData data)
    {
        Tank = tank;
        Data = data;
        Readied?.Invoke();
        OnReady();
    }

    /// <summary>Shows activations that happened before this client joined.</summary>
    public void ShowStreak(int activations)
    {
        for (; activations > 0; activations--)
            InvokeEvents(true);
    }

    /// <summary>Called when the tank loses the skill.</summary>
    public virtual void Dispose() { }

    protected virtual void OnReady() { }

    protected override void OnDestroyed() => UnlistenActivation();

    /// <summary>Subscribes to activations by the authority, which trigger the visual effects.</summary>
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

    /// <summary>Tells all clients that the skill was activated or deactivated. Does nothing on a client.</summary>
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
