using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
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

    private static Preferences Kept => Host.Current.Get<Preferences>();

    /// <summary>Each player of this machine sees his own.</summary>
    private static string SeenKey => $"SeenPiggyBank_{App.UserProfile?.PublicId.ToGuid():N}";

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
        // A new one is news, and a full one, which is emptied when its time is over.
        (Caption, Alert.IsOn) = ($"{bank.BankLoad:N0} / {bank.MaxBankLoad:N0}", Kept.GetInt(SeenKey) < Number(bank));
        Time.Until = bank.IsFull ? bank.ExpiringDate : null;
        (Fill.Value, Fill.Color) = ((float)bank.BankLoad / bank.MaxBankLoad, _pink);
    }

    /// <summary>Each bank has two: as long as it fills, and once it is full.</summary>
    private static int Number(BankInfo bank) => 1 + (2 * bank.ExpiredBanksCount) + (bank.IsFull ? 1 : 0);
}
