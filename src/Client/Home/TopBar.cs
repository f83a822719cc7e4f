using System.Globalization;
using Duskroll.Career;
using Duskroll.Career.Windows;
using Duskroll.Core.Clocks;
using Duskroll.Core.Languages;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Home;

/// <summary>The bar at the top of the home screen: the player's name, progress and currencies.</summary>
public sealed partial class TopBar : ProfileWindow
{
    private readonly HomeParts _notch = new(HomeEdge.Notch);
    private string _dateTimeFormat = "";
    private long _shownMinute;

    private static Preferences Kept => Host.Current.Get<Preferences>();

    private static string SeenCouponsKey => App.UserProfile!.KeyOf("SeenCoupons");

    /// <summary>Shortens a score to a few characters, like 99,999 or 100K or 100M. <see cref="int.MaxValue"/> becomes 2B.</summary>
    public static string MinifyLong(int value) => value switch
    {
        int.MaxValue => $"{2:#,0}B",
        >= 100_000_000 => $"{value / 1_000_000:#,0}M",
        >= 100_000 => $"{value / 1_000:#,0}K",
        _ => $"{value:#,0}",
    };

    protected override Animator? MakeMotion() => WindowMotion.Slide(this, new(0, 60));

    protected override void OnStart() => _dateTimeFormat = $"{Wording.DayForm()} HH:mm";

    protected override void Refresh(LocalProfile profile)
    {
        (_userName.Text, _flag.Picture, _badge.Picture) = (profile.Nickname, profile.CountryFlag?.Sprite, profile.Rank.Sprite);
        // Without VIP it is dimmed, and leads to the purchase.
        _vip.Alpha = profile.HasVip ? 1 : 0.5f;
        _vipLevel.Text = profile.VipLevel.Title;
        _coupon.IsOn = HasCouponAlert(profile);
        _gifts.IsOn = LevelRewardController.IsAnyRewardAvalaible;
        var clan = profile.PlayerClan?.Clan;
        _clanName.Active = _clanBadge.Active = clan != null;
        _clanBadge.UpdateBadge(clan?.background ?? default, clan?.pattern ?? default);
        _clanName.Text = clan?.name ?? "";

        var (battles, needed) = profile.LevelBattles;
        _playerLevel.Text = Texts.Level.GetLocalized($"{profile.PlayerLevel.Level}");
        _levelProgress.Text = profile.NextLevel == null
            ? Texts.Highest
            : $"{battles * PlayerLevelData.PointsOfBattle:N0} / {needed * PlayerLevelData.PointsOfBattle:N0}";
        _levelMeter.Value = (float)battles / needed;

        var (score, nextRank) = (profile.Stats.Score, App.Ranks.GetNext(profile.Rank));
        _score.Text = $"{MinifyLong(score)} / {(nextRank == null ? Texts.Highest : MinifyLong(nextRank.ScoreNeeded))}";
        _scoreMeter.Value = nextRank == null ? 1 : (score + 0.1f) / nextRank.ScoreNeeded;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        _place.Active = _notch.Update(most: 1) == 0;
        var time = App.ServerTime.ToWallClock();
        if (time.Ticks / TimeSpan.TicksPerMinute is var minute && minute == _shownMinute)
            return;
        _shownMinute = minute;
        _currentTime.Text = time.ToString(_dateTimeFormat, CultureInfo.CurrentCulture);
    }

    /// <summary>True when there is a coupon that the player hasn't seen.</summary>
    private static bool HasCouponAlert(LocalProfile profile)
    {
        var seen = Kept.GetText(SeenCouponsKey);
        return ListCoupons(profile).Any(coupon => !seen.Contains(coupon));
    }

    /// <summary>The active coupons, each identified by the minute in which it expires: the server's date may differ from the game's by the
    /// latency.</summary>
    private static IEnumerable<string> ListCoupons(LocalProfile profile) =>
        new Store.IExpirableCoupon?[] { profile.DiscountCoupon, profile.HcRewardCoupon }.OfType<Store.IExpirableCoupon>()
            .Select(static coupon => coupon.ExpireTime.ToString("yyMMddHHmm", CultureInfo.InvariantCulture));

    /// <summary>Opens the VIP levels, with new coupons on top.</summary>
    private void PressedVip()
    {
        VipLevelInfoWindow.Open();
        if (App.UserProfile is not { } profile || !HasCouponAlert(profile))
            return;
        Kept.Set(SeenCouponsKey, string.Join(' ', ListCoupons(profile)));
        _coupon.IsOn = false;
        App.ScreenManager?.AppendWindow(App.ScreenManager?.ActiveCouponsWindow);
    }
}
