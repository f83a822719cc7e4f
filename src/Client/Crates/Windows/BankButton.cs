using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Crates.Windows;

/// <summary>The way to the piggy bank, once there is one, with what is in it.</summary>
[HomePart(HomeEdge.Right, 30)]
public sealed class BankButton() : HomeButton("bank", "")
{
    /// <summary>The pig's own.</summary>
    private static readonly Color _pink = new(0xF48FB1);

    public override bool IsThere => PiggyBankManager.Instance?.CanShowBankAtGarage() == true;

    protected override void Open(ScreenManager menus) => PiggyBankWindow.Open();

    protected override void Refresh(LocalProfile profile)
    {
        if (PiggyBankManager.Instance?.GetCurrentBankInfo() is not { } bank)
            return;
        (Caption, Alert.IsOn) = ($"{bank.BankLoad:N0} / {bank.MaxBankLoad:N0}", bank.IsFull);
        (Fill.Value, Fill.Color) = ((float)bank.BankLoad / bank.MaxBankLoad, _pink);
    }
}
