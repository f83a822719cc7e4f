using Duskroll.Battle.Net;
using Duskroll.Core.Managers;
using Duskroll.Data;
using Duskroll.Engine.Animation;

namespace Duskroll.Battle.Sim.Pickups;

/// <summary>An item that a tank collects by driving into it. All clients animate its arrival; only the authority applies its
/// effect.</summary>
public class Item(ItemType type) : Component
{
    /// <summary>Height at which the parachute opens, relative to the landing point.</summary>
    public static readonly Vector3 Offset = new(0, 100, 0);

    /// <summary>Share of the fall per second.</summary>
    private const float ParachuteSpeed = 0.15f;
    private const float LootSpeed = 2;

    /// <summary>Height of loot over its flight, from the wreck to the ground.</summary>
    private static readonly Curve _heightCurve = Curve.Smooth((0, 1.2f), (0.45f, 3.4f), (1, 0));

    private ItemLook? _look;
    private Vector3 _finalPos;
    private float _timer;
    private bool _isQuiting;

    public enum SpawnType
    {
        ParachuteDrop = 0,
        TankDestructionDrop = 1,
    }

    public ItemType Type { get; } = type;

    public SpawnType SpawnMethod { get; set; }

    /// <summary>True once a tank has collected it.</summary>
    public bool Collided { get; set; }

    public bool HasLanded => _timer >= 1;

    public Vector3 SpawnPosition { get; private set; }

    public Vector3 SpawnDirection { get; private set; }

    /// <summary>Applies the item's effect to a tank.</summary>
    public virtual void ApplyEffect(TankController tank) { }

    /// <summary>True when the item is useful for a tank now. Bots leave the others to players.</summary>
    public virtual bool Helps(TankController tank) => false;

    public void ShowHighlightEffect(bool show) => _look?.HighlightEffect.Active = show;

    protected override void OnStart()
    {
        Dress();
        _finalPos = SpawnPosition = Object.Position;
        if (SpawnMethod == SpawnType.TankDestructionDrop)
        {
            (SpawnDirection, Object.Rotation) = (Object.Forward, Quaternion.Identity);
            _look?.SpawnerObject.Active = false;
            ShowHighlightEffect(false);
            return;
        }
        _finalPos.Y = 0;
        _timer = (Offset.Y - SpawnPosition.Y) / 100;
        // Clients that join during the fall see the item continue from its current height.
        if (_timer is > 0 and < 1)
            SpawnPosition = _finalPos + Offset;
        if (HasLanded)
            Land();
        else
            ShowHighlightEffect(false);
    }

    protected override void OnFrame()
    {
        if (HasLanded)
            return;
        var isLoot = SpawnMethod == SpawnType.TankDestructionDrop;
        _timer += (isLoot ? LootSpeed : ParachuteSpeed) * Clock.Delta;
        if (HasLanded)
            Land();
        else
            Object.Position = isLoot
                ? _finalPos with { Y = _heightCurve.At(_timer) }
                : Vector3.Lerp(SpawnPosition, _finalPos, Maths.Clamp01(_timer));
    }

    protected override void OnQuitting() => _isQuiting = true;

    protected override void OnDestroyed()
    {
        if (_isQuiting || _look?.PickedUpFeedback is not { } feedback)
            return;
        var made = feedback.Make();
        made.Position = Object.Position with { Y = 0.01f };
        Host.Scenes.Current.Add(made);
    }

    private void Land()
    {
        _look?.SpawnerObject.Active = false;
        ShowHighlightEffect(true);
        Object.Position = _finalPos;
    }

    /// <summary>Adds the visuals; skipped without a HUD, since nobody would see them.</summary>
    private void Dress()
    {
        if (App.NetworkManager.GameHud == NullGameHud.Instance
            || Host.Get<Templates>().Find(ItemLook.TemplateOf(Type))?.Make() is not { } made)
            return;
        Object.AddChild(made);
        _look = made.Get<ItemLook>();
    }
}
