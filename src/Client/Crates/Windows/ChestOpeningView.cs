using System.Collections;
using Duskroll.Engine.Input;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>Animates the opening of crates and shows their contents, which the profile already includes.</summary>
public sealed partial class ChestOpeningView : Window, IPointerClick
{
    private const float SpecialTime = 2.5f;
    private const float MinCardDelay = 0.05f;

    /// <summary>The crates of a purchase that haven't been closed; the current one comes first.</summary>
    private readonly List<ChestRewards> _rewardsReceiveds = [];

    /// <summary>Contents for a free second crate.</summary>
    private readonly List<ChestRewards> _freeChestRewards = [];
    private ChestRewards? _rewardsReceived;
    private ChestData? _chest;
    private int _count;
    private bool _isFreeCratePromised;

    /// <summary>Profile that gets the second crate. One that was fetched later already includes it.</summary>
    private LocalProfile? _owner;
    private int _recharged;
    private bool _canGoOn;

    private NotificationsController? Toasts => Host.Scenes.Find<NotificationsController>();

    private bool IsShown => ActiveInScene && !Dismissing;

    /// <summary>Shows the contents of opened crates one after the other. Continues with the crate that is already shaking, or appends them
    /// to those that are shown.</summary>
    public static void Open(IReadOnlyList<ChestRewards> opened, ChestData? chest = null, long warLevel = -1)
    {
        if (opened.Count == 0 || App.ScreenManager is not { } manager)
            return;
        var view = manager.Take<ChestOpeningView>();
        if (view is { IsShown: true, _rewardsReceived: not null })
        {
            view.ShowRewards([.. view._rewardsReceiveds, .. opened]);
            return;
        }
        if (!view.IsShown)
        {
            view.ShowChestView(App.Chests.Get(opened[0].chestId) ?? chest, warLevel);
            view.ItemBought();
        }
        view.ShowRewards(opened);
    }

    /// <summary>Drops a closed crate. It opens after <see cref="ItemBought"/>.</summary>
    public void ShowChestView(ChestData? slotData, long warLevel)
    {
        if (App.ScreenManager is not { } manager)
            return;
        Forget();
        manager.AppendWindow(this);
        (_chest, _count) = (slotData, 1);
        ShowCount();
        DisableBacks();
        App.FadeMusicVolumeTo(0.2f);
        // Hides notifications that would reveal the contents.
        Toasts?.Locked = true;
        _title.Text = slotData?.GetTitle(warLevel) ?? "";
        StartRoutine(InstantiateChest(slotData));
    }

    /// <summary>Opens the crate as soon as its contents are known.</summary>
    public void ItemBought()
    {
        if (IsShown)
            StartRoutine(WaitChestOpener());
    }

    public void ShowRewards(ChestRewards rewards) => ShowRewards([rewards]);

    /// <summary>Shows the crates of one purchase. Their silver, gold and fuel are summed.</summary>
    public void ShowRewards(IReadOnlyList<ChestRewards> rewards)
    {
        Refill(_rewardsReceiveds, rewards);
        Refill(_freeChestRewards, rewards);
        _count = rewards.Count;
        (_soft.Amount, _hard.Amount, _energy.Amount) =
            (rewards.Sum(r => r.softCurrency), rewards.Sum(r => r.hardCurrency), rewards.Sum(r => r.energy));
        _rewardsReceived = rewards[0];
        ShowCount();
    }

    /// <summary>Offers a free second crate after these.</summary>
    public void PromiseFreeCrate() =>
        (_isFreeCratePromised, _owner, _recharged) = (IsShown, App.UserProfile, App.UserProfile?.EnergyRecharged ?? 0);

    /// <summary>Opens the free second crate, with the same contents except for unique items.</summary>
    public void FreeChestItemGet()
    {
        if (!ActiveInScene || _freeChestRewards.Count == 0)
            return;
        Refill(_rewardsReceiveds, _freeChestRewards);
        _freeChestRewards.Clear();
        if (App.UserProfile is { } player && player == _owner)
            player.GainLate(_recharged, () => _rewardsReceiveds.ForEach(rewards => player.Reward(rewards, isDoubleChestReward: true)));
        BeginNext();
    }

    /// <summary>Continues with the next crate, or closes the view after the last one.</summary>
    public void CloseView()
    {
        // After a reconnect the player may continue before the animation has finished.
        if (_rewardsReceived != null)
            Host.Get<CrateReceipts>().Acknowledge(_rewardsReceived);
        if (_rewardsReceiveds.Count > 1)
        {
            _rewardsReceiveds.RemoveAt(0);
            BeginNext();
        }
        else if (_isFreeCratePromised && _chest != null && App.ScreenManager is { } manager)
        {
            _isFreeCratePromised = false;
            var offer = manager.Take<FreeChestPopUp>();
            offer.SetUp(_chest);
            offer.Append();
        }
        else if (IsShown)
        {
            BackIfOnTop();
        }
    }

    /// <summary>Closes the view when the crate couldn't be opened. If only the response was lost, the contents may come with the next
    /// profile before the view has closed; it then stays.</summary>
    public void Failed() => WithdrawWhile(() => _rewardsReceived == null);

    public void OnPointerClick(PointerEvent pointer) => GoOn();

    public void EnableBacks() => _canGoOn = _clickCloseTitle.Active = true;

    public void DisableBacks() => _canGoOn = _clickCloseTitle.Active = false;

    protected override void OnCreated()
    {
        base.OnCreated();
        App.ServerSyncDone += EnableBacks;
    }

    protected override void OnDestroyed() => App.ServerSyncDone -= EnableBacks;

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Toasts?.Locked = false;
        Forget();
        if (App.IsValid)
            App.FadeMusicVolumeTo(1);
    }

    private static void Refill(List<ChestRewards> list, IReadOnlyList<ChestRewards> rewards)
    {
        list.Clear();
        list.AddRange(rewards);
    }

    private void GoOn()
    {
        if (_canGoOn && App.ScreenManager?.IsOnTop(this) == true)
            CloseView();
    }

    private void Forget()
    {
        _rewardsReceiveds.Clear();
        _freeChestRewards.Clear();
        (_rewardsReceived, _isFreeCratePromised) = (null, false);
        ClearStage();
        foreach (var gain in Gains)
            gain.Active = false;
        _chestOpener.Show(null);
    }

    private void BeginNext()
    {
        DisableBacks();
        _rewardsReceived = _rewardsReceiveds[0];
        _chest = App.Chests.Get(_rewardsReceived.chestId) ?? _chest;
        _title.Text = _chest?.Title ?? "";
        ClearStage();
        ShowCount();
        StartRoutine(InstantiateChest(_chest));
        StartRoutine(WaitChestOpener());
    }

    private IEnumerator InstantiateChest(ChestData? chest)
    {
        if (chest == null)
            yield break;
        _chestOpener.Show(null);
        yield return Wait.Seconds(0.35f);
        yield return _chestOpener.Drop(chest);
    }

    private IEnumerator WaitChestOpener()
    {
        yield return Wait.Seconds(0.5f);
        yield return Wait.Until(() => _chestOpener.IsLanded || _chest == null);
        // Shakes until the contents are known.
        for (var shaken = 0f; shaken < 0.5f || _rewardsReceived == null; shaken += Clock.UnscaledDelta)
        {
            _chestOpener.Shaking = _rewardsReceived == null ? 0.3f : 1;
            yield return null;
        }
        _flash.Flash();
        _rays.Active = true;
        yield return _chestOpener.StartOpening(playAudio: true);
        StartRoutine(AnimateCards());
    }
}
