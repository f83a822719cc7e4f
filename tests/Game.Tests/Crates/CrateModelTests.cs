/*
 * Checks the crate's look on its meshes: coins filled into a closed model may not show outside the
 * lid's boards, and the opener's coins must be coloured as silver.
 */
using Duskroll.Crates.Windows;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Tests.Garage;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Crates;

public sealed class CrateModelTests : WindowTest
{
    /// <summary>Height in metres up to which the crate's own walls hide its contents.</summary>
    private const float Rim = 0.02f;

    [Fact]
    public void AClosedCrateHidesItsCoins()
    {
        var crate = Host.Get<ModelKit>().MakeCrate(new());
        Host.Get<ModelKit>().FillWithGold(crate);
        var lid = crate.Find("Lid")!;
        var boards = MeshPiece.Split(MeshOf(lid)).ToList();
        // Coin vertices are shifted by the lid's position so that they can be compared with its
        // boards. One at 0.01 is below the rim and ignored; one at 0.03 must lie inside some
        // board.
        var seen = MeshOf(crate.Find("Coins")!).Vertices.Select(place => place - lid.LocalPosition)
            .Where(place => place.Y > Rim && !boards.Exists(board => board.Holds(place)));
        Assert.Empty(seen);
    }

    /// <summary>Crates show silver coins, since they hold mostly silver.</summary>
    [Fact]
    public void ACrateOpensOnWhatItGives()
    {
        var opener = new ChestOpener();
        Host.Scenes.Current.Add(opener);
        opener.Show(Data.Chests.First());
        var coins = opener.GetBelow<ModelView>()!.Model!.Find("Coins")!;
        // Grey with equal red and blue would fail, too.
        Assert.All(MeshOf(coins).Colors, static color => Assert.True(color.B > color.R));
    }

    private static Mesh MeshOf(SceneObject thing) => thing.Get<MeshRenderer>()!.Mesh!;
}
