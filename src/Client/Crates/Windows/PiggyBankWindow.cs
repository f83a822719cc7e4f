/*
 * Runs the piggy bank window: it follows the bank's events, derives a State from the current bank
 * and handles the purchase. Show subscribes to the manager and OnDisabled unsubscribes. Events
 * lead to Refresh, which picks the state and calls ShowState to draw it. A successful purchase
 * starts Celebrate, which sets Opened; from then on Refresh only updates the top bar, until the
 * next Show resets the state.
 */
using System.Collections;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;

namespace Duskroll.Crates.Windows;

/// <summary>The piggy bank: its savings, and the price to open it.</summary>
public sealed partial class PiggyBankWindow : ProfileWindow
{
    private State _state;
    private BankInfo _bank;

    public enum State
    {
        /// <summary>The contents haven't been fetched yet.</summary>
        NotSynced,
        /// <summary>
        /// Nothing saved yet, and neither full nor ready to be opened.
        /// </summary>
        NewBank,
        CantOpenYet,
        CanOpen,
        FullLoad,

        /// <summary>Bought; the contents stay visible until the window closes.</summary>
        Opened,
    }

    private static PiggyBankManager Manager => PiggyBankManager.Instance!;

    public static void Open()
    {
        if (App.ScreenManager is { } manager)
            manager.AppendWindow(manager.Take<PiggyBankWindow>());
    }

    public override void Show()
    {
        // Without this reset, a window that was closed after a purchase would still be Opened, and
        // Refresh would never read the new bank.
        _state = State.NotSynced;
        base.Show();
        Manager.Sync();
        Manager.Happened += OnPiggyEvent;
    }

    protected override void Refresh(LocalProfile profile)
    {
        _stage.Bar.ShowPlayer(profile);
        if (_state == State.Opened)
            return;
        var known = Manager.GetCurrentBankInfo();
        // While no bank is known, the last values stay, so the window still has numbers to draw.
        _bank = known ?? _bank;
        // The first match wins, so a full bank gets FullLoad even if CanOpen is true as well.
        _state = known switch
        {
            null => State.NotSynced,
            { IsFull: true } => State.FullLoad,
            { CanOpen: true } => State.CanOpen,
            { BankLoad: > 0 } => State.CantOpenYet,
            _ => State.NewBank,
        };
        ShowState();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (Manager.Exists())
            Manager.Happened -= OnPiggyEvent;
        // Closing the window can cut Celebrate short before it unlocks the notifications, so they
        // are unlocked here too.
        Release();
    }

    /// <summary>Shows notifications again, which are hidden while the window is open.</summary>
    private void Release() => Toasts?.Locked = false;

    private NotificationsController? Toasts => Host.Scenes.Find<NotificationsController>();

    private void OnPiggyEvent(PiggyEvent what, int amount)
    {
        if (what is PiggyEvent.Battle or PiggyEvent.Upgrade)
            _pig.DropCoin();
        Refresh();
    }

    /// <summary>
    /// The returned routine is the work to wait for; null means that there is none. A press before
    /// the first sync forces another one, and a bank that can't be opened yet only shakes the pig.
    /// </summary>
    private IEnumerator? Buy()
    {
        if (_state == State.NotSynced)
        {
            Manager.Sync(force: true);
            return null;
        }
        if (_state is State.CanOpen or State.FullLoad)
            return BuyBank();
        _pig.Shake();
        return null;
    }

    private Task BuyBank()
    {
        var pack = App.Packs.OfType<PackDynamicItemData>().FirstOrDefault(pack => pack.Category == PackItemData.PackCategory.PiggyBank)
            ?? throw new InvalidOperationException("There should be a pack of type Piggy Bank");
        return App.Store.Purchase(
            pack.CreateDynamicItem(new LocalProfile.CurrencyChange(0, _bank.BankLoad)), "PiggyBank",
            Store.Currency.Iap).OnFinished((Task bought) =>
        {
            if (!bought.IsFaulted)
            {
                // The manager is told even if the window was closed during the purchase; just the
                // animation needs an active window.
                Manager.BoughtBank();
                if (this.Exists() && ActiveInScene)
                    StartRoutine(Celebrate());
            }
            // There is a new bank, or the server has another amount.
            if (!bought.IsFaulted || bought.Exception is Store.OrderException { Error: Store.OrderError.AckMismatch })
                Manager.Sync(force: true);
        });
    }

    private IEnumerator Celebrate()
    {
        // Set before ShowState, which then changes the caption and hides the buy button, and
        // before the smash, so that a sync finishing meanwhile can't replace the contents on show.
        _state = State.Opened;
        Toasts?.Locked = true;
        ShowState();
        yield return _pig.Smash();
        Release();
    }
}
