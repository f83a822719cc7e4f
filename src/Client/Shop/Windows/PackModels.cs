using Duskroll.Battle.View;
using Duskroll.Battle.View.Tanks;
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>Creates 3D models of packs: their crate, or a heap of coins that grows with the amount.</summary>
public static class PackModels
{
    private static readonly CrateDesign _golden = new(new(0x9A6A1C), new(0xE8B52E));
    private static readonly CrateDesign _grey = new(new(0x6B4A30), new(0xB4B6B8));
    private static readonly HeapShape _coins = new(IsOneCrate: false, CratesWidth: null);
    private static readonly HeapShape _crate = new(IsOneCrate: true, CratesWidth: 1);
    private static readonly HeapShape _cratesAndCoins = new(IsOneCrate: false, CratesWidth: 1.8f);

    /// <summary>Model of an offer's main item: a tank, a crate, coins or fuel. Null when only its picture is shown.</summary>
    public static SceneObject? MakeOffered(ModelKit kit, BuyablePackData pack)
    {
        var contents = pack.ClaimablesFactories;
        if (contents.Select(static content => content switch
        {
            TankFactoryData tank => tank.Info.TankData,
            TankUpgradeFactoryData upgrade => upgrade.Info.TankData,
            _ => null,
        }).FirstOrDefault(static tank => tank != null) is { } tank)
            return MakeTank(tank);
        return (pack is PackItemData plain ? Make(kit, plain) : null)
            ?? (contents.OfType<ChestFactoryData>().FirstOrDefault()?.ChestData is { } crate ? kit.MakeCrate(crate.Design)
                : contents.Exists(static content => content is EnergyFactoryData or UnlimitedEnergyFactoryData) ? kit.MakeCan(new(0x5C7A2E))
                : contents.Exists(static content => content is VipFactoryData) ? kit.MakeStar(new(0xF2B92E)) : null);
    }

    public static SceneObject MakeTank(TankData tank) => TankVisuals.MakeModel(TankDesigns.Current.Of(tank)).Object;

    /// <summary>Model of a pack in the store. Null when only its picture is shown.</summary>
    public static SceneObject? Make(ModelKit kit, PackItemData pack)
    {
        if (pack.Category != PackItemData.PackCategory.Bundle && pack.ClaimablesFactories.OfType<ChestFactoryData>()
            .FirstOrDefault() is { ChestData: { } crate })
            return kit.MakeCrate(crate.Design);
        if (pack.ClaimablesFactories.OfType<AmmoFactoryData>().FirstOrDefault()?.Ammo is { } shells)
            return kit.MakeRounds(shells.Color);
        return pack.Heap == 0
            ? null
            : MakeHeap(kit, pack.Heap, pack.ClaimablesFactories.OfType<CurrencyFactoryData>().Any(static money => money.SoftCurrency > 0));
    }

    /// <summary>Shape of what <see cref="MakeHeap"/> creates for a pack; null when it has no heap.</summary>
    public static HeapShape? FindHeapShape(PackItemData pack) => pack.Heap switch
    {
        0 => null,
        1 or 2 => _coins,
        3 => _crate,
        _ => _cratesAndCoins,
    };

    private static SceneObject MakeHeap(ModelKit kit, int size, bool isSilver)
    {
        var heap = new SceneObject("Heap");
        var design = isSilver || size < 4 ? _grey : _golden;
        switch (size)
        {
            case 1:
                PutCoins(0, 0, 0.5f, 0.26f);
                break;
            case 2:
                PutCoins(0, 0, 0.8f, 0.52f);
                break;
            case 3:
                PutCrate(0, 0, 0, isOpen: true);
                break;
            case 4:
                PutCrate(0, 0, 0, isOpen: true);
                PutCoins(-0.85f, 0.75f, 0.55f, 0.22f);
                PutCoins(0.8f, 0.85f, 0.6f, 0.2f);
                break;
            case 5:
                PutCrate(-0.9f, 0, 12, isOpen: true);
                PutCrate(0.9f, 0, -12, isOpen: true);
                PutCoins(0, 1, 0.85f, 0.42f);
                break;
            default:
                PutCoins(0, -0.5f, 1.5f, 2.1f);
                PutCoins(-1.15f, 0.55f, 0.7f, 0.42f);
                PutCoins(1.15f, 0.6f, 0.75f, 0.46f);
                PutCrate(0, 1.05f, 8, isOpen: false);
                break;
        }
        return heap;

        SceneObject MakeCoins(Vector2 spread, float height, int seed = 0) =>
            isSilver ? kit.MakeSilver(spread, height, seed) : kit.MakeGold(spread, height, seed);

        void PutCoins(float x, float z, float spread, float height)
        {
            var coins = MakeCoins(new(spread), height, heap.Children.Count);
            coins.LocalPosition = new(x, 0, z);
            heap.AddChild(coins);
        }

        void PutCrate(float x, float z, float turn, bool isOpen)
        {
            var crate = kit.MakeCrate(design);
            crate.SetPose(new(x, 0, z), Maths.Euler(0, turn, 0));
            heap.AddChild(crate);
            if (!isOpen)
                return;
            crate.Find("Lid")!.LocalRotation = Maths.Euler(-100, 0, 0);
            if (isSilver)
                kit.FillWithSilver(crate);
            else
                kit.FillWithGold(crate);
        }
    }
}

/// <summary>Shape of a heap of money, so that a card can make room for it.</summary>
/// <param name="IsOneCrate">True for a crate without coins beside it.</param>
/// <param name="CratesWidth">Width of a heap with crates, relative to its height; null for coins alone.</param>
public sealed record HeapShape(bool IsOneCrate, float? CratesWidth);
