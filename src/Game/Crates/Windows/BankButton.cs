/*
 * Shows a home button that opens the piggy bank window, present only while the manager exists and
 * allows it, with an alert when the current bank is full.
 */
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Crates.Windows;

/// The way to the piggy bank, once there is one.
[HomePart(HomeEdge.Right, 30)]
public sealed class BankButton() : HomeButton("bank", Texts.PiggyBank)
{
    public override bool IsThere => PiggyBankManager.Instance?.CanShowBankAtGarage() == true;

    protected override void Open(ScreenManager menus) => PiggyBankWindow.Open();

    protected override void Refresh(LocalProfile profile) => Alert.IsOn = PiggyBankManager.Instance?.GetCurrentBankInfo() is { IsFull: true };
}
