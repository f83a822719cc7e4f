using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Crates.Windows;

/// <summary>Opens the piggy bank. Shows how full it is.</summary>
[HomePart(HomeEdge.Right, 30)]
public sealed class BankButton() : HomeButton("bank", "")
{
    /// <summary>Colour of the pig.</summary>
    private static readonly Color _pink = new(0xF48FB1);

    private static Preferences Kept => Host.Current.Get<Preferences>();

    private static string SeenKey => App.UserProfile!.KeyOf("SeenPiggyBank");

    public override bool IsThere => PiggyBankManager.Instance?.CanShowBankAtGarage() == true;

    protected override void Open(ScreenManager menus)
    {
        if (PiggyBankManager.Instance?.GetCurrentBankInfo() is { } bank)
            Kept.Set(SeenKey, Number(bank));
        Alert.IsOn = false;
        PiggyBankWindow.Open();
    }

    protected override void Refresh(LocalProfile profile)
    {
        if (PiggyBankManager.Instance?.GetCurrentBankInfo() is not { } bank)
            return;
        // Shows the badge for a new bank, and again once it is full, since a full one expires.
        (Caption, Alert.IsOn) = ($"{bank.BankLoad:N0} / {bank.MaxBankLoad:N0}", Kept.GetInt(SeenKey) < Number(bank));
        Time.Until = bank.IsFull ? bank.ExpiringDate : null;
        (Fill.Value, Fill.Color) = ((float)bank.BankLoad / bank.MaxBankLoad, _pink);
    }

    /// <summary>Ordinal of a bank's state: each bank has two, filling and full.</summary>
    private static int Number(BankInfo bank) => 1 + (2 * bank.ExpiredBanksCount) + (bank.IsFull ? 1 : 0);
}
