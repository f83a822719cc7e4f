using Duskroll.Battle.Sim.Bots;
using Duskroll.Data;
using Duskroll.Garage;

namespace Duskroll.Battle.Sim.Staging;

/// <summary>A tank that a staged scene places on the map. It spawns at this component's object.</summary>
public sealed class SceneTank(TankData tankData, string name) : Component
{
    public new string Name { get; } = name;

    public TankData TankData { get; } = tankData;

    public GameTeam Team { get; init; } = GameTeam.B;

    public TankPatternData? Pattern { get; init; }

    public TankDecalData? Decal { get; init; }

    public bool HideEnergybar { get; init; }

    /// <summary>True when a bot drives the tank.</summary>
    public bool EnableAI { get; init; }

    public bool DontRespawn { get; init; }

    public AIController.DifficultyLevel Difficulty { get; init; } = AIController.DifficultyLevel.Easy;

    /// <summary>A model from the scene; null for the tank's usual one.</summary>
    public ITankVisual? Visual { get; init; }

    /// <summary>Creates the tank as an owned item.</summary>
    public TankData.Item MakeItem()
    {
        var item = TankData.CreateItem();
        (item.EquippedPattern, item.EquippedDecal) = (Pattern?.CreatePatternItem(), Decal?.CreateDecalItem());
        return item;
    }

    protected override void OnCreated()
    {
        if (Get<TankController>() is not { } tank)
            throw new InvalidOperationException($"{this} stands on no tank");
        tank.DontRespawn |= DontRespawn;
        if (!EnableAI)
            return;
        var bot = Object.Add(new AIControllerClient { Difficulty = Difficulty });
        bot.RegisterControlable(tank);
    }
}
