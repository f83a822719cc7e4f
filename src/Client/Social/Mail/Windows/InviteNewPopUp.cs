/*
 * Runs a daily reward in two steps with one button. Sharing the link stores today's date in the
 * preferences, and that stored date turns the button from copying into collecting. Press picks the
 * step from HasInvitePlayer and CanClaimInviteRewards, and Refresh shows the same choice as the
 * button's text and style, so the two must stay in agreement. Claiming waits for its request
 * before it moves ClaimInviteRewardsTime and applies the gift.
 */
using System.Collections;
using System.Globalization;
using Duskroll.Battle.View;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Services;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Mail.Windows;

/// <summary>Shares a link to the game with friends, for a daily reward.</summary>
public sealed class InviteNewPopUp : ProfileWindow
{
    private const string Title = "Duskroll";
    private const float NoticeTime = 2;

    private static readonly DayMark _seen = new("InviteNew");

    private OfferFrame _frame = null!;
    private ModelView _own = null!;
    private ModelView _friends = null!;
    private WaitButton _button = null!;
    /// <summary>
    /// True for NoticeTime after a share; meanwhile Refresh leaves the button alone, so the copied
    /// notice stays readable.
    /// </summary>
    private bool _isTold;

    /// <summary>True until the player has opened the window today, and while a reward waits there.</summary>
    public static bool HasNews => App.UserProfile is { CanClaimInviteRewards: true } && (_seen.IsDue || IsShared);

    /// <summary>
    /// Dereferences the profile, so one must be loaded; HasNews makes sure of that in its pattern
    /// before it reads IsShared.
    /// </summary>
    private static string SharedKey => App.UserProfile!.KeyOf("HasInvitePlayer");

    /// <summary>
    /// A share lapses without any cleanup: a stored 03/09/2025 simply stops matching once Today
    /// gives 03/10/2025.
    /// </summary>
    private static bool IsShared => Host.Current.Get<Preferences>().GetText(SharedKey) == Today;

    public static void Open()
    {
        if (App.ScreenManager is not { } menus)
            return;
        // Marked before the profile is touched, so badges that refresh in response already see
        // today's visit.
        _seen.MarkDone();
        // Updates the badges on the home screen.
        App.UserProfile!.Touch();
        menus.AppendWindow(menus.Take<InviteNewPopUp>());
    }

    /// <summary>True when the link has been shared today. The setter stores today's date, whatever the value.</summary>
    public bool HasInvitePlayer
    {
        get => IsShared;
        set => Host.Get<Preferences>().Set(SharedKey, Today);
    }

    /// <summary>
    /// The invariant culture keeps the stored text comparable when the device's language changes
    /// between writing and reading.
    /// </summary>
    private static string Today => App.TrustedTime.ToString("d", CultureInfo.InvariantCulture);

    /// <summary>
    /// The friends' view stays empty when the first tank has no prefab or its template isn't found.
    /// </summary>
    public override void Show()
    {
        base.Show();
        _own.ShowOwnTank();
        // The tank that every player begins with.
        _friends.Model = GameData.Current.Tanks[0].GaragePrefab?.Guid is { } name ? Host.Get<Templates>().Find(name)?.Make() : null;
    }

    protected override void Build()
    {
        _frame = new OfferFrame(this, Texts.BringFriend, Texts.BringFriendNote);
        _frame.Stage.Children =
        [
            _own = new ModelView
            {
                Anchor = Anchor.BottomLeft, Position = new(110, -10), Size = new(600, 430), Yaw = 140, Pitch = 6, StandsBelow = true,
            },
            _friends = new ModelView
            {
                Anchor = Anchor.BottomRight, Position = new(-110, -10), Size = new(430, 330), Yaw = 222, Pitch = 6, StandsBelow = true,
            },
        ];
        _frame.Actions.Children = [_button = new WaitButton(Texts.CopyLink, Look.Main) { Width = 520, Run = Press, TakesEnter = true }];
        Children = [_frame];
    }

    protected override void Refresh(LocalProfile profile)
    {
        // Tiles are built once, as soon as the reward data is there; later refreshes keep them,
        // and ClaimInviteRewards looks them up for its animation.
        if (App.ActivityData.inviteReward is { } gift && _frame.Contents.Object.Children.Count == 0)
            _frame.Contents.Children =
            [
                .. BundleItem.Of(gift).Select(static item => new GainTile(item.Picture, item.Name) { Number = { Text = item.Amount } }),
            ];
        if (_isTold)
            return;
        (_button.Text, _button.Style) = !HasInvitePlayer ? (Texts.CopyLink, Look.Main)
            : profile.CanClaimInviteRewards ? (Texts.Collect, Look.Claim)
            : (Texts.AgainIn.GetLocalized(Utils.FormatTimeSpanShortestTimeLeft(TimeToNextReward)), Look.Plain);
    }

    /// <summary>The reward is available again at midnight of the server's time.</summary>
    private static TimeSpan TimeToNextReward => (App.UserProfile?.ClaimInviteRewardsTime ?? default) - App.TrustedTime;

    /// <summary>
    /// Returns a routine only for claiming, which has to wait for an answer; the other two steps
    /// finish at once and return null.
    /// </summary>
    private IEnumerator? Press()
    {
        if (!HasInvitePlayer)
            OnInviteClick();
        else if (App.UserProfile?.CanClaimInviteRewards == true)
            return ClaimInviteRewards();
        else
            App.ShowMessage(Texts.HadToday.GetLocalized(Utils.FormatTimeSpanInText(TimeToNextReward)));
        return null;
    }

    /// <summary>Without a store page, the link leads to the game's own page.</summary>
    private void OnInviteClick() => Host.Get<PlatformServices>().Sharing.Share(Title,
        AppRater.StoreUrl is { Length: > 0 } store ? store : GamePages.AddressOf(GamePages.Game), result =>
    {
        Log.Info($"The link to the game: {result}");
        // Without a share nothing is stored, so the button keeps offering the link.
        if (result == SharingResult.Nothing)
            return;
        HasInvitePlayer = true;
        // Touched after the date is stored, so refreshed badges count the share. The notice is set
        // afterwards, so a refresh run directly by this call can't overwrite it.
        App.UserProfile?.Touch();
        (_isTold, _button.Text) = (true, Texts.Copied);
        After(NoticeTime, () =>
        {
            // Cleared first, or Refresh would return early and leave the notice on the button.
            _isTold = false;
            Refresh();
        });
    });

    private IEnumerator ClaimInviteRewards()
    {
        var request = App.ClaimInviteRewards();
        yield return request;
        var crates = request.Demand();
        // Both are read again after the wait, since either may have gone in the meantime.
        if (App.UserProfile is not { } profile || App.ActivityData.inviteReward is not { } gift)
            yield break;
        // The next midnight of the trusted time: a claim at 14:30 on the 9th gives 00:00 on the
        // 10th.
        profile.ClaimInviteRewardsTime = App.TrustedTime.Date.AddDays(1);
        // Only the flight of the tiles depends on the window still being shown; the gift below is
        // applied either way.
        if (this.Exists() && ActiveInScene)
        {
            foreach (var tile in _frame.Contents.Object.GetAllBelow<GainTile>())
                FlyingGain.Show(tile, tile.Picture!);
        }
        profile.GainSilently(() => profile.ApplyAnnexReward(gift, crates, App.ScreenManager?.Take<ClanWarClaimRewardPopUp>()));
    }
}
