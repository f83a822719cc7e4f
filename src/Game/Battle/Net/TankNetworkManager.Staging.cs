using Duskroll.Battle.Sim;
using Duskroll.Battle.Sim.Staging;
using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Battle.Net;

// Staged battles, whose scene has its own tanks: neither bots nor the player's tank are added.
public sealed partial class TankNetworkManager
{
    /// <summary>Adds the scene's tanks to the match. Returns false when there are none.</summary>
    private bool InitSceneDuroz()
    {
        var tanks = Host.Scenes.FindAll<SceneTank>(inactive: true).ToList();
        foreach (var staged in tanks)
            InitOfflineTank(staged);
        return tanks.Count > 0;
    }

    private void InitOfflineTank(SceneTank staged)
    {
        var (tank, item) = (staged.Get<TankController>()!, staged.MakeItem());
        var profile = GenerateBotUserProfile(
            staged.Name, "", staged.Team, item, App.Flags.OfContinent(FlagData.Continent.Other).FirstOrDefault());
        profile.Profile.EquippedAmmoDatas = App.UserProfile?.EquippedAmmoDatas;
        SpawnedOnServer[profile.PlayerId] = new Client(profile, UniqueId.Empty, UniqueId.Empty, tank, false);
        Introduce(tank, profile, item);
        AddToClient(tank);
        if (staged.Visual is { } visual)
            tank.SetVisual(visual);
        else
            LoadTankVisual(tank, item.Data);
        if (staged.HideEnergybar)
            tank.EventInitialized += ready => GameHud.HideEnergyBar(ready.UserId);
        tank.Object.Active = true;
        // An installed model is there before the tank is active.
        tank.ApplyCustoms();
    }
}
