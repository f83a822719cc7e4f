using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.Ammo;

/// <summary>The effect of one special shell on the tank that it struck. The side that decides makes it, spawns it for all, and ends
/// it.</summary>
public abstract class SpecialAmmoController : NetworkComponent, ISpecialAmmoController
{
    private const short Nobody = -1;

    private short _ownerId = Nobody;
    private short _targetId = Nobody;
    private bool _isShown;

    /// <summary>It is to be seen from now on: on whom, and for how many seconds.</summary>
    public event Action<TankController, float>? Started;

    public event Action? Ended;

    public TankController? Owner { get; private set; }

    public TankController? Target { get; private set; }

    public override int Channel => BattleMessages.StateChannel;

    /// <summary>Seconds for which it is seen.</summary>
    protected abstract float ShownTime { get; }

    /// <summary>What it does comes from this shell.</summary>
    protected FlameDamageSource Source { get; private set; } = new(null);

    /// <summary>What it does is decided here.</summary>
    protected bool RunSimulation { get; private set; }

    /// <summary>What a bot thinks it worth beside the shot, as a share of the target's whole energy.</summary>
    public abstract float WorthAgainst(TankController target);

    /// <summary>Makes the effect of a shell that struck a tank, and lets everybody know.</summary>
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

    /// <summary>The tanks may come later than what one did to the other.</summary>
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

    /// <summary>Lets it be seen, once, as soon as there is a tank to see it on.</summary>
    protected void Show()
    {
        if (_isShown || !Target.Exists())
            return;
        _isShown = true;
        Started?.Invoke(Target, ShownTime);
    }

    /// <summary>Ends it for all.</summary>
    protected virtual void Finish() => Object.Destroy();

    protected override void OnDestroyed() => Ended?.Invoke();
}
