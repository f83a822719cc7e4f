using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Modes;
using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Pickups;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shell;

namespace Duskroll.Gallery.Battle;

/// A battle for something, offline, with what marks it on the ground.
internal abstract class ObjectivePage(string name, string play) : GalleryPage
{
    public override string Name => $"battle/{name}";

    public override float ShotAfter => 6;

    public override void Make(Scene scene)
    {
        GameRun.SignIn();
        App.ScreenOverlay.FadeTime = 0;
        OfflineBattle.Start(scene.Host, App.UserProfile!, GameData.Current.Plays.First(p => ((DataRecord)p).Name == play));
        scene.Host.Scenes.Lasting.Add(new Stage { Begins = Arrange });
    }

    /// Puts the player where there is something to see.
    protected abstract void Arrange(TankController player);

    private sealed class Stage : Component
    {
        private bool _done;

        public required Action<TankController> Begins { get; init; }

        protected override void OnFrame()
        {
            if (_done || Clock.Time < 3 || App.NetworkManager.LocalController is not { } player)
                return;
            _done = true;
            Begins(player);
        }
    }
}

internal sealed class FlagPage() : ObjectivePage("flag", "Capture the Flag at Harvest Ridge")
{
    protected override void Arrange(TankController player) =>
        player.Respawn(App.NetworkManager.Host.Scenes.Find<CaptureTheFlagController>()!.SpawnAPosition + new Vector3(9, 0, -9), Maths.Euler(0, -45, 0));
}

internal sealed class ConquestPage() : ObjectivePage("conquest", "Conquest at Station Twelve")
{
    protected override void Arrange(TankController player) =>
        player.Respawn(App.NetworkManager.ConquestController!.Object.Position + new Vector3(-16, 0, 0), Maths.Euler(0, 90, 0));
}

/// One item of each kind before the player, the last one on its way down.
internal sealed class ItemsPage() : ObjectivePage("items", "Team Battle at Station Twelve")
{
    protected override void Arrange(TankController player)
    {
        var place = new Vector3(-40, 0, -43);
        player.Respawn(place, Maths.Euler(0, 90, 0));
        foreach (var type in Enum.GetValues<ItemType>())
        {
            if (type != ItemType.None)
                ItemTemplates.Spawn(type, Item.SpawnType.ParachuteDrop, place + new Vector3(16 + ((int)type * 1.5f), 0, 6.6f - ((int)type * 2.5f)), Quaternion.Identity);
        }
        ItemTemplates.Spawn(ItemType.FixPackItem, Item.SpawnType.ParachuteDrop, place + new Vector3(30, 52, 3), Quaternion.Identity);
    }
}
