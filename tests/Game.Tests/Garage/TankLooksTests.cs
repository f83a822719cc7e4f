/*
 * Builds each tank from its design and compares the looks with the game data. One test fits each
 * part level by level and reduces the visible meshes to a number, which must differ from that of
 * the level before; the other compares barrels with shells. Host, its scope and the data are made
 * in the constructor and shared by the tests of an instance.
 */
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Tests.Garage;

/// <summary>Checks that upgrades are seen on the tanks.</summary>
public sealed class TankLooksTests : IDisposable
{
    private readonly Host _host = new();
    private readonly Host.Scope _scope;
    private readonly GameData _data;

    public TankLooksTests()
    {
        // The scope is entered before the content is opened and the data is read. Dispose leaves
        // it before the host goes.
        _scope = _host.Enter();
        InstalledContent.Open(_host);
        _data = new GameData(Records.OfContent());
    }

    public void Dispose()
    {
        _scope.Dispose();
        _host.Dispose();
    }

    [Fact]
    public void EachLevelOfAPartIsSeen()
    {
        var (kit, faults) = (_host.Get<ModelKit>(), new List<string>());
        foreach (var tank in _data.Tanks)
        {
            var (design, own) = (TankDesigns.Current.Of(tank), tank.CreateItem());
            var model = kit.MakeTank(design, isForShow: true);
            foreach (var part in Enum.GetValues<TankData.PartName>())
            {
                var levels = own.PartsUpgrades.GetMaxLevel(part);
                if (levels != design.Levels)
                    faults.Add($"{design.Name}: {part} has {levels} levels, and its look {design.Levels}");
                // Level 0 is included, so there is one look more than there are levels: 4 levels
                // give progress 0, 0.25, 0.5, 0.75 and 1.
                var looks = Enumerable.Range(0, levels + 1).Select(level => LookOf(part, (float)level / levels)).ToList();
                // Skips level 0, which has no predecessor, and compares each other level with the
                // one before it.
                faults.AddRange(looks.Index().Skip(1).Where(look => look.Item == looks[look.Index - 1])
                    .Select(look => $"{design.Name}: {part} {look.Index} isn't seen"));
            }

            // Fits the shared model anew and sums the squared lengths of its vertices, so moved or
            // added vertices change the number. The other parts stay at 0, which leaves this part
            // as the cause of a difference.
            float LookOf(TankData.PartName part, float progress)
            {
                kit.Fit(model, new(
                    Of(TankData.PartName.Muzzle), Of(TankData.PartName.Turret), Of(TankData.PartName.Chassis), Of(TankData.PartName.Engine),
                    Of(TankData.PartName.Track)));
                return model.Renderers.Cast<MeshRenderer>()
                    .Sum(static shown => shown.Mesh?.Vertices.Sum(static v => v.LengthSquared()) ?? 0);

                float Of(TankData.PartName other) => other == part ? progress : 0;
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Two barrels promise two shells.</summary>
    [Fact]
    public void OnlyTanksWithTwoShellsHaveTwoBarrels() => Assert.All(_data.Tanks, static tank =>
    {
        var own = tank.CreateItem();
        // Compares at the highest level of the muzzle, where the number of shells has to match the
        // barrels of the design.
        var best = own.GetAttributesForPartUpgrade(TankData.PartName.Muzzle, own.PartsUpgrades.GetMaxLevel(TankData.PartName.Muzzle));
        Assert.Equal(best.Shells, TankDesigns.Current.Of(tank).Gun.Barrels);
    });
}
