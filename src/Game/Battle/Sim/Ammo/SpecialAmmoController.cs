using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.Ammo;

/// <summary>Effect of a special shell on the tank that it hit. The authority spawns and ends it for all clients.</summary>
public abstract class SpecialAmmoController : NetworkComponent, ISpecialAmmoController
{
    private const short Nobody = -1;

    private short _ownerId = Nobody;
    private short _targetId = Nobody;
    private bool _isShown;

    /// <summary>Raised when the effect becomes visible, with the tank and the duration in seconds.</summary>
    public event Action<TankController, float>? Started;

    public event Action? Ended;

    public TankController? Owner { get; private set; }

    public TankController? Target { get; private set; }

    public override int Channel => BattleMessages.StateChannel;

    /// <summary>Duration of the visual effect in seconds.</summary>
    protected abstract float ShownTime { get; }

    /// <summary>Damage source for what this effect does.</summary>
    protected FlameDamageSource Source { get; private set; } = new(null);

    /// <summary>True on the authority.</summary>
    protected bool RunSimulation { get; private set; }

    /// <summary>Estimated additional damage for a bot's choice of ammo, as a share of the target's maximum energy.</summary>
    public abstract float WorthAgainst(TankController target);

    /// <summary>Creates the effect of a shell that hit a tank, and spawns it on all clients.</summary>
    public static void Fire(Template? template, TankController owner, TankController target, AmmoData? ammo)
    {
        if (template?.Make() is not { } made)
            return;
        made.Position = target.Object.Position;
        target.Host.Scenes.Current.Add(made);
        made.Get<SpecialAmmoController>()?.Source = new(ammo);
        made.Get<ISpecialAmmoController>()?.Fire(owner, target);
        if (!target.OfflinePlay && made.Get<NetworkObject>() is { } item)
            App.NetworkManager.Server?.Spawn(item);
    }

    public void Fire(TankController owner, TankController target)
    {
        RunSimulation = target.Role.Decides;
        AttachOwner(owner);
        AttachTarget(target);
        if (target.Role.Presents)
            Show();
    }

    public override bool WriteState(NetworkWriter writer, bool initial)
    {
        if (initial)
        {
            writer.Write(Owner?.UserId ?? Nobody);
            writer.Write(Target?.UserId ?? Nobody);
        }
        return true;
    }

    /// <summary>The tanks may be spawned after their effects, so they are looked up again with each state.</summary>
    public override void ReadState(NetworkReader reader, bool initial)
    {
        if (initial)
            (_ownerId, _targetId) = (reader.ReadInt16(), reader.ReadInt16());
        if (Owner == null && App.NetworkManager.TankControllerFromId(_ownerId) is { } owner)
            AttachOwner(owner);
        if (Target == null && App.NetworkManager.TankControllerFromId(_targetId) is { } target)
            AttachTarget(target);
    }

    protected virtual void AttachOwner(TankController owner) => Owner = owner;

    protected virtual void AttachTarget(TankController target) => Target = target;

    /// <summary>Raises <see cref="Started"/> once, as soon as the target exists.</summary>
    protected void Show()
    {
        if (_isShown || !Target.Exists())
            return;
        _isShown = true;
        Started?.Invoke(Target, ShownTime);
    }

    /// <summary>Ends the effect on all clients.</summary>
    protected virtual void Finish() => Object.Destroy();

    protected override void OnDestroyed() => Ended?.Invoke();
}
