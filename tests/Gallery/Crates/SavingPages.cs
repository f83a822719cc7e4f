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
        TrialBilling.Open(scene.Host, static () => null);
        base.Make(scene);
    }

    protected override void Fill(PiggyBankWindow window) => PiggyBankManager.Instance!.Adopt(new() { bankLoad = 260 });
}
