using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Tests;

namespace Duskroll.Tests.Garage;

/// <summary>What is mounted on a tank holds on to it, whatever the player builds up.</summary>
public sealed class TankPartsTests : HostTest
{
    /// <summary>Fifths mount every number of things that a part can carry.</summary>
    private const int Steps = 5;

    /// <summary>What one doesn't see from where players look.</summary>
    private const float Gap = 0.015f;

    private static readonly string _folder = ContentFolder.Find("data/models")!;

    public static TheoryData<string> Tanks =>
        [.. Directory.EnumerateFiles(_folder, "*.json").Select(static file => Path.GetFileNameWithoutExtension(file)).Order()];

    [Theory]
    [MemberData(nameof(Tanks))]
    public void NothingHangsInTheAir(string name)
    {
        var (kit, loose) = (Host.Get<ModelKit>(), new List<string>());
        var tank = kit.MakeTank(Read(name), isForShow: true);
        for (var step = 0; step <= Steps; step++)
        {
            var part = step / (float)Steps;
            kit.Fit(tank, new(part, part, part, part, part));
            foreach (var mesh in MeshesOf(tank))
                loose.AddRange(MeshPiece.FindLoose(mesh, Gap).Select(piece => $"{mesh.Name}, step {step}: {piece}"));
        }
        Assert.True(loose.Count == 0, string.Join('\n', loose));
    }

    [Theory]
    [MemberData(nameof(Tanks))]
    public void LampsShineOutOfTheArmour(string name)
    {
        var (dark, lit) = (Read(name), Read(name));
        dark.Fittings.RemoveAll(IsLamp);
        lit.Fittings = [.. dark.Fittings, TankDesign.Fitting.Lamps, TankDesign.Fitting.Searchlight];
        var kit = Host.Get<ModelKit>();
        foreach (var (without, with) in MeshesOf(kit.MakeTank(dark, isForShow: true)).Zip(MeshesOf(kit.MakeTank(lit, isForShow: true))))
        {
            var others = MeshPiece.Split(without).ToList();
            var lamps = MeshPiece.Split(with).ExceptBy(others.Select(static piece => $"{piece}"), static piece => $"{piece}").ToList();
            Assert.NotEmpty(lamps);
            Assert.All(lamps, lamp => Assert.DoesNotContain(others, other => other.Holds(lamp.Front)));
        }

        static bool IsLamp(TankDesign.Fitting fitting) => fitting is TankDesign.Fitting.Lamps or TankDesign.Fitting.Searchlight;
    }

    private static TankDesign Read(string name) =>
        Json.Read<TankDesign>(Json.Parse(File.ReadAllBytes(Path.Combine(_folder, $"{name}.json"))))!;

    private static Mesh[] MeshesOf(TankModel tank) => [tank.HullRenderer.Mesh!, tank.Turret.Get<MeshRenderer>()!.Mesh!];
}
