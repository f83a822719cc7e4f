/*
 * Starts an offline battle chosen by its record name, waits for the local tank, and then arranges
 * the view of an objective. The base page adds a Stage component to the lasting scenes, which
 * watches the clock and calls Arrange a single time. Derived pages supply the names and the start
 * time, and in Arrange they respawn the player at a chosen pose, spawn items, or do both.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Pickups;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shell;

namespace Duskroll.Gallery.Battle;

/// <summary>An offline battle with an objective, and its markers on the ground.</summary>
internal abstract class ObjectivePage(string name, string play, float begins = 3) : GalleryPage
{
    public override string Name => $"battle/{name}";

    public override float ShotAfter => begins + 3;

    public override void Make(Scene scene)
    {
        GameRun.SignIn();
        App.ScreenOverlay.FadeTime = 0;
        // First throws if no play has this name, so the strings in the derived pages must match
        // the game data exactly.
        OfflineBattle.Start(scene.Host, App.UserProfile!, GameData.Current.Plays.First(p => ((DataRecord)p).Name == play));
        scene.Host.Scenes.Lasting.Add(new Stage { Begins = Arrange, Time = begins });
    }

    /// <summary>Places the player where the objective is visible.</summary>
    protected abstract void Arrange(TankController player);

    private sealed class Stage : Component
    {
        private bool _done;

        public required Action<TankController> Begins { get; init; }

        public float Time { get; init; }

        protected override void OnFrame()
        {
            // Both conditions must hold: if the tank appears after the start time, Arrange runs in
            // the first frame that has it.
            if (_done || Clock.Time < Time || App.NetworkManager.LocalController is not { } player)
                return;
            // Set before the call, so that Arrange isn't repeated in later frames, which would
            // respawn the player and spawn the items again.
            _done = true;
            Begins(player);
        }
    }
}

internal sealed class FlagPage() : ObjectivePage("flag", "Capture the Flag at Harvest Ridge")
{
    /// <summary>
    /// From an offset of (9, -9) the way back to the spawn position is (-9, 9), a yaw of -45, so
    /// the tank faces it.
    /// </summary>
    protected override void Arrange(TankController player) =>
        player.Respawn(
            App.NetworkManager.Host.Scenes.Find<CaptureTheFlagController>()!.SpawnAPosition + new Vector3(9, 0, -9),
            Maths.Euler(0, -45, 0));
}

/// <summary>The player has just taken the enemy flag.</summary>
internal sealed class CarrierPage() : ObjectivePage("flag-carried", "Capture the Flag at Quarry Nine")
{
    /// <summary>
    /// Arrange runs at 3 seconds, so the shot comes 1.2 seconds after it.
    /// </summary>
    public override float ShotAfter => 4.2f;

    protected override void Arrange(TankController player) =>
        player.Respawn(
            App.NetworkManager.Host.Scenes.Find<CaptureTheFlagController>()!.SpawnBPosition + new Vector3(-4, 0, 0),
            Maths.Euler(0, -80, 0));
}

internal sealed class ConquestPage() : ObjectivePage("conquest", "Conquest at Station Twelve")
{
    /// <summary>
    /// Yaw 90 looks along +X, straight at the conquest point 16 units away.
    /// </summary>
    protected override void Arrange(TankController player) =>
        player.Respawn(App.NetworkManager.ConquestController!.Object.Position + new Vector3(-16, 0, 0), Maths.Euler(0, 90, 0));
}

/// <summary>One item of each kind in front of the player; the last one is still falling.</summary>
internal sealed class ItemsPage() : ObjectivePage("items", "Team Battle at Station Twelve")
{
    protected override void Arrange(TankController player)
    {
        var place = new Vector3(-40, 0, -43);
        player.Respawn(place, Maths.Euler(0, 90, 0));
        foreach (var type in Enum.GetValues<ItemType>())
        {
            // The numeric value of the type spreads the items along a slanted row: value 2 lands
            // at an offset of (19, 0, 1.6). None isn't an item and leaves its place empty.
            if (type != ItemType.None)
                ItemTemplates.Spawn(
                    type, Item.SpawnType.ParachuteDrop,
                    place + new Vector3(16 + ((int)type * 1.5f), 0, 6.6f - ((int)type * 2.5f)),
                    Quaternion.Identity);
        }
        // Starts 52 units up, so it is still in the air when the others lie on the ground.
        ItemTemplates.Spawn(ItemType.FixPackItem, Item.SpawnType.ParachuteDrop, place + new Vector3(30, 52, 3), Quaternion.Identity);
    }
}

/// <summary>The player collects both boosts and money.</summary>
internal sealed class BoostsPage() : ObjectivePage("boosts", "Team Battle at Station Twelve")
{
    public override float ShotAfter => 3.8f;

    protected override void Arrange(TankController player)
    {
        // The items appear at the player's own position, so the tank needn't move to collect them.
        foreach (var type in new[] { ItemType.DamagePowerUpItem, ItemType.FireRatePowerUpItem, ItemType.SoftCurrencyItem })
            ItemTemplates.Spawn(type, Item.SpawnType.ParachuteDrop, player.Object.Position, Quaternion.Identity);
    }
}

/// <summary>A map's background animations: the player has just startled birds, with a view of passing vehicles.</summary>
internal abstract class MapLifePage(string name, string map, float begins, Vector2 at, float turn)
    : ObjectivePage($"life-{name}", $"Team Battle at {map}", begins)
{
    /// <summary>
    /// The base gives begins + 3, so this is 1.6 seconds after Arrange: 16.6 for a start at 15.
    /// </summary>
    public override float ShotAfter => base.ShotAfter - 1.4f;

    /// <summary>
    /// The vector is a point on the ground plan, so its Y becomes the world's Z.
    /// </summary>
    protected override void Arrange(TankController player) => player.Respawn(new(at.X, 0, at.Y), Maths.Euler(0, turn, 0));

    public sealed class Harvest() : MapLifePage("harvest", "Harvest Ridge", 15, new(-26, 38), 0);

    public sealed class Harbour() : MapLifePage("harbour", "Old Harbour", 10, new(-44, 39), 10);

    public sealed class Quarry() : MapLifePage("quarry", "Quarry Nine", 12, new(-46, 34), 110);

    public sealed class Marsh() : MapLifePage("marsh", "Saltmarsh Crossing", 16, new(-46, 18), -70);

    public sealed class Station() : MapLifePage("station", "Station Twelve", 14, new(0, -38), 180);

    /// <summary>
    /// Uses the same play as Station, but from another spot and at 6 seconds instead of 14.
    /// </summary>
    public sealed class Crossing() : MapLifePage("crossing", "Station Twelve", 6, new(-40, -20), 0);
}
