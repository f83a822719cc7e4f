using System.Collections;
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>A won crate: its possible contents, its time to open, and the next action: start, open now for gold, or open.</summary>
public sealed partial class ChestOpeningPopUp : ProfileWindow
{
    /// <summary>With VIP, a remaining time up to this counts as zero.</summary>
    private static readonly TimeSpan _shortest = TimeSpan.FromMinutes(3);

    private const float SlideTime = 0.28f;
    private const float SlideWay = 400;

    private int _slot;
    private int _way;
    private float _slid = SlideTime;
    private long _shownSecond;
    private ChestData? _shown;

    private static UserChestSlots? Slots => App.UserProfile?.ChestSlots;

    private UserChestSlots.UserChestSlot? Slot => Slots is { } slots && _slot < slots.Count ? slots[_slot] : null;

    private bool IsTutorial => _shown is { Tutorial: true };

    /// <summary>The buttons for the possible actions, of which one is visible.</summary>
    public IReadOnlyList<Engine.Interface.Widget> Steps => [_start, _openNow, _open];

    public static void Open(int slot)
    {
        if (App.ScreenManager is not { } menus)
            return;
        var window = menus.Take<ChestOpeningPopUp>();
        window.Init(slot);
        menus.AppendWindow(window);
    }

    public void Init(int slotClicked)
    {
        _slot = slotClicked;
        Refresh();
    }

    protected override void Refresh(LocalProfile profile)
    {
        _left.Active = FindChest(-1) >= 0;
        _right.Active = FindChest(1) >= 0;
        if (Slot is not { } slot || App.Chests.Get(slot.ItemId) is not { } chest)
            return;
        if (chest != _shown)
        {
            _shown = chest;
            _crate.Show(chest);
        }
        _frame.Title = chest.Title;
        _facts.Show(chest);

        var isWaiting = slot.OpenTime == null;
        var isFirst = isWaiting && !Slots!.IsAnyChestDeliverInProgress;
        var isReady = !isWaiting && slot.Claimable;
        _start.Active = isFirst;
        _open.Active = _ready.Active = isReady;
        _openNow.Active = !isFirst && !isReady;
        _otherChestOpening.Active = isWaiting && !isFirst;
        _otherChestOpening.Text = App.Chests.Get(Slots!.ChestInProgress?.ItemId ?? default) is { } other
            ? Texts.OpensAfter.GetLocalized(other.Title)
            : "";
        _caption.Active = _times.Active = !isReady && !_otherChestOpening.Active;
        // The lid opens a little while the time runs, and shakes at the end.
        (_crate.Gap, _crate.Shaking) = (isWaiting ? 0 : 0.04f, isReady ? 0.35f : 0);
        _shownSecond = -1;
        ShowTimes(slot);
    }

    protected override void OnFrame()
    {
        if (_slid < SlideTime)
            Slide();
        if (Slot is not { OpenTime: not null } slot || _open.Active)
            return;
        if (slot.Claimable)
            Refresh();
        else
            ShowTimes(slot);
    }

    /// <summary>Shows the time left without and with VIP, and the price to skip it.</summary>
    private void ShowTimes(UserChestSlots.UserChestSlot slot)
    {
        var second = (long)slot.RemainingTime.TotalSeconds;
        if (second == _shownSecond)
            return;
        _shownSecond = second;
        var hasVip = App.UserProfile is { HasVip: true };
        var faster = 1.0 / App.UserProfileData.ChestSpeedMultiplier;
        // A crate that was started with VIP keeps its speed after the VIP has expired.
        var isFaster = slot.OpenTime != null && (slot.DeliverTimeNoVip - slot.DeliverTime).TotalSeconds > 1;
        var isOne = IsTutorial || (isFaster && !hasVip);
        var plain = slot.OpenTime == null ? slot.DeliveryTime : isOne ? slot.RemainingTime : slot.DeliverTimeNoVip - App.ServerTime;
        var withVip = slot.OpenTime is not { } opened ? slot.DeliveryTime.Times(faster)
            : isFaster ? slot.RemainingTime : opened + slot.DeliveryTime.Times(faster) - App.ServerTime;
        if (slot.OpenTime != null && !isFaster && withVip <= _shortest)
            withVip = default;
        _time.Text = Utils.FormatTimeSpanShorter(plain > default(TimeSpan) ? plain : default);
        _vipTime.Text = withVip > default(TimeSpan) ? Utils.FormatTimeSpanShorter(withVip) : Texts.AtOnce;
        (_plainPlate.Alpha, _vipPlate.Alpha) = hasVip ? (0.4f, 1f) : (1f, 0.4f);
        _vipPlate.Active = !isOne;
        if (IsTutorial)
            _openNow.Note = Ui.Texts.Free;
        else
            _openNow.ShowPrice(Store.Currency.Hard, Store.GetSkipDeliveryCost(slot.RemainingTime));
    }

    /// <summary>Selects the next slot with a crate in a direction.</summary>
    private void MoveToSlot(int way)
    {
        if (FindChest(way) is not (>= 0 and var next))
            return;
        _former.Active = true;
        _former.Show(_shown);
        Init(next);
        (_way, _slid) = (way, 0);
        Slide();
    }

    /// <summary>Animates the change between two crates.</summary>
    private void Slide()
    {
        _slid = MathF.Min(_slid + Clock.UnscaledDelta, SlideTime);
        var left = MathF.Pow(1 - (_slid / SlideTime), 2);
        (_crate.Position, _crate.Scale) = (_cratePlace + new Vector2(_way * SlideWay * left, 0), 1 - (0.95f * left));
        (_former.Position, _former.Scale) = (_cratePlace - new Vector2(_way * SlideWay * (1 - left), 0), 0.05f + (0.95f * left));
        _former.Active = left > 0;
    }

    private int FindChest(int way)
    {
        for (var slot = _slot + way; slot >= 0 && slot < (Slots?.Count ?? 0); slot += way)
        {
            if (Slots![slot] != null)
                return slot;
        }
        return -1;
    }

    private IEnumerator? StartOpeningChest()
    {
        if (!IsTutorial)
            return StartOpening();
        Slots!.UpdateChestSlot(_slot, new(_shown!.UniqueId, App.ServerTime, null, null, ChestData.Type.Common));
        Analytics.StartedOpeningChest(_shown);
        return null;
    }

    /// <summary>Starts the time of a crate. Its result is applied even when the window has been closed.</summary>
    private IEnumerator StartOpening()
    {
        var (place, chest, request) = (_slot, _shown!, App.StartOpeningChest(_slot));
        yield return request;
        Slots?.UpdateChestSlot(place, new(request.Demand()!));
        _openNow.IgnoreSecondPress();
        Analytics.StartedOpeningChest(chest);
    }

    private IEnumerator? BuyChest()
    {
        if (!IsTutorial)
            return BuyChestEarlier();
        var (chest, left) = (_shown!, Slot?.RemainingTime ?? default);
        OpenTutorialChest();
        Analytics.BuyOpenChest(chest, (int)left.TotalSeconds, 0, successful: true, Slots!.IsAnyChestDelivering);
        return null;
    }

    /// <summary>Opens a crate for gold. Continues when the window has been closed, like <see cref="StartOpening"/>.</summary>
    private IEnumerator BuyChestEarlier()
    {
        // The server may have removed the crate just now.
        if (Slot is not { } asked || _shown is not { } chest)
            yield break;
        var place = _slot;
        var agreed = App.Store.ConfirmPurchase(Store.GetSkipDeliveryCost(asked.RemainingTime), Store.Currency.Hard);
        yield return agreed;
        if (!agreed.Valid || Slots?[place] is not { } slot)
            yield break;
        // The price falls with the remaining time, even during the confirmation.
        var left = slot.RemainingTime;
        var price = Store.GetSkipDeliveryCost(left);
        var request = App.OpenChestEarlier(place);
        yield return request;
        var contents = request.Outcome;
        if (contents != null)
        {
            App.UserProfile!.HardCurrency -= contents.paid ?? price;
            Analytics.ChestTokens(contents);
            BackIfOnTop();
        }
        AddContents(place, chest, request, left);
        Analytics.BuyOpenChest(chest, (int)left.TotalSeconds, price, contents != null, Slots!.IsAnyChestDelivering);
    }

    /// <summary>Shows the crate at once; it shakes until the server has sent the contents.</summary>
    private IEnumerator? ClaimChest()
    {
        if (IsTutorial)
            return OpenTutorialChest();
        var (place, chest, view) = (_slot, _shown!, App.ScreenManager!.Take<ChestOpeningView>());
        Back();
        view.ShowChestView(chest, 0);
        view.ItemBought();
        App.OpenChest(place).OnFinished((Task<ChestRewards?> request) =>
        {
            if (!AddContents(place, chest, request, default))
                view.Failed();
        });
        return null;
    }

    /// <summary>Adds the contents to the profile and shows them. Returns false, and says why, when there are none.</summary>
    private static bool AddContents(int place, ChestData chest, Task<ChestRewards?> opened, TimeSpan left)
    {
        if (opened.Outcome is not { } contents || App.UserProfile is not { } profile)
        {
            App.ShowWarningMessage(Refusals.Describe(opened.Failure ?? new RefusedException()));
            return false;
        }
        profile.Reward(contents, isDoubleChestReward: false);
        profile.ChestSlots?.UpdateChestSlot(place, null);
        Analytics.OpenChest(chest, (int)left.TotalSeconds, contents);
        Show(contents);
        return true;
    }

    private static void Show(ChestRewards contents)
    {
        ChestOpeningView.Open([contents]);
        App.GetInventory();
    }

    private IEnumerator? OpenTutorialChest()
    {
        var left = Slot?.RemainingTime ?? default;
        Back();
        Show(App.UserProfile!.TutorialChestOpenHandler((int)left.TotalSeconds));
        Slots?.UpdateChestSlot(_slot, null);
        return null;
    }
}
