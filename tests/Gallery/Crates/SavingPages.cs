/*
 * Shows the piggy bank and the battle pack in chosen states. The state goes to the manager and not
 * to the window: each Fill leaves its parameter alone and applies made-up values to the manager's
 * Instance, which must exist by then.
 */
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Gallery.Windows;
using Duskroll.LocalServer;

namespace Duskroll.Gallery.Crates;

public sealed class PiggyBankPage : WindowPage<PiggyBankWindow>
{
    public override float ShotAfter => 2;

    public override void Make(Scene scene)
    {
        // Comes before base.Make, so that billing is in place when the rest of the page is made.
        TrialBilling.Open(scene.Host, static () => null);
        base.Make(scene);
    }

    protected override void Fill(PiggyBankWindow window) => PiggyBankManager.Instance!.Apply(new() { bankLoad = 260 });
}

public class BattlePackPage : WindowPage<BattlePackWindow>
{
    public override float ShotAfter => 2;

    protected override void Fill(BattlePackWindow window)
    {
        var manager = BattlePackManager.Instance!;
        manager.Apply(new() { level = 2, pointsAccumulated = 3420 });
        // Set after Apply, so that applying the state can't overwrite it.
        manager.PointsDiff = 180;
    }
}

public sealed class EmptyBattlePackPage : BattlePackPage
{
    public override string Name => base.Name + "-empty";

    /// <summary>
    /// Doesn't call the base method, so this page sets no PointsDiff.
    /// </summary>
    protected override void Fill(BattlePackWindow window) => BattlePackManager.Instance!.Apply(new() { level = 1 });
}

public sealed class FullBattlePackPage : BattlePackPage
{
    public override string Name => base.Name + "-full";

    protected override void Fill(BattlePackWindow window) =>
        BattlePackManager.Instance!.Apply(new() { level = 3, pointsAccumulated = int.MaxValue, fullAt = App.ServerTime });
}
