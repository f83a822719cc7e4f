using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>Shows rewards, and adds them to the profile when it closes.</summary>
public sealed partial class RewardsWindow : ClaimWindow<RewardsWindow.Gift>, IRewardsWindow
{
    private Gift? _taken;
    private Gift? _last;

    /// <summary>Shows a bundle above the current windows and grants it.</summary>
    public static void Open(Email.Annex rewards, ClanWarRewards? chestRewards = null)
    {
        if (App.ScreenManager is not { } manager)
            return;
        var window = manager.Take<RewardsWindow>();
        window.SetUp(rewards, chestRewards);
        window.Append();
    }

    /// <summary>Shows a bundle and its crates, which the profile already includes.</summary>
    public static void OpenGranted(Email.Annex rewards, List<ChestRewards> crates, LocalizationKey? description = null)
    {
        if (App.ScreenManager is not { } manager)
            return;
        var window = manager.Take<RewardsWindow>();
        window.Offer(new([rewards], new() { rewards = crates }) { Owner = null, Description = description });
        window.Append();
    }

    /// <summary>Shows the rewards of requests whose responses were lost.</summary>
    public static void OpenLost(Email.Annex rewards) => OpenGranted(rewards, [], Ui.Texts.WentThrough);

    /// <summary>Shows the contents of a purchase.</summary>
    public static void Open(Store.IBuyable bought)
    {
        if (App.ScreenManager is not { } manager)
            return;
        var window = manager.Take<RewardsWindow>();
        window.SetupIapReward(bought);
        window.Append();
    }

    public void SetUp(Email.Annex rewards, ClanWarRewards? chestRewards = null, bool isWithDescription = false) =>
        Offer(new([rewards], chestRewards) { IsWithDescription = isWithDescription });

    /// <summary>Shows two bundles together.</summary>
    [Unused]
    public void SetUp(Email.Annex rewards, Email.Annex extraRewards, ClanWarRewards? chestRewards) =>
        Offer(new([rewards, extraRewards], chestRewards));

    /// <summary>Shows the contents of a purchase, which the store has already granted.</summary>
    public void SetupIapReward(Store.IBuyable buyable) =>
        Offer(new([AnnexRewardsController.ConvertRewards(buyable)], null) { Owner = null });

    /// <summary>The weekend's reward is claimed before it is shown: the server drops it with the next battle, which may start while this
    /// window is open.</summary>
    public void SetUpCustom(Email.Annex rewards, LocalizationKey? title, LocalizationKey? description)
    {
        if (App.UserProfile is { WeekendActivityBattleReward: { } battle } player && rewards == player.WeekendActivityReward)
            ClaimWeekend(player, battle);
        Offer(new([rewards], null) { Title = title, Description = description });
    }

    /// <summary>Shows two bundles one after the other. The crates come with the first.</summary>
    public void ShowTwice(Email.Annex specialRewards, Email.Annex rewards, ClanWarRewards? chestRewards, bool isWithDescription)
    {
        SetUp(specialRewards, chestRewards, isWithDescription);
        SetUp(rewards, isWithDescription: true);
    }

    /// <summary>Only shows the last bundle, since the profile already includes it.</summary>
    [Unused]
    public void ClearRewardShow() => _last?.Owner = null;

    public void OnButtonClick() => Back();

    public void HideAllDescription()
    {
        foreach (var cell in _annexController.Rows)
            cell.HideDescription();
    }

    private new void Offer(Gift gift) => base.Offer(_last = gift);

    protected override void Claim(Gift gift)
    {
        _taken = gift;
        // A profile that was fetched meanwhile already includes the rewards.
        if (App.UserProfile is { } player && player == gift.Owner)
            player.GainSilently(() => gift.Bundles.ForEach(bundle => player.ApplyAnnexReward(bundle)));
    }

    protected override void Celebrate(Gift gift)
    {
        foreach (var cell in _annexController.Rows)
            FlyingGain.Show(cell, cell.Icon!, 4);
    }

    protected override void GoOn()
    {
        base.GoOn();
        ClanWarClaimRewardPopUp.Open(_taken?.Crates, _taken?.Owner);
        _taken = null;
    }

    private static void ClaimWeekend(LocalProfile player, Email.Annex battle)
    {
        App.ClaimWeekendReward(player, battle);
        Analytics.TrackResourcesActivity(player.RewardsNumber);
    }

    /// <summary>Rewards that are shown together.</summary>
    public sealed record Gift(List<Email.Annex> Bundles, ClanWarRewards? Crates)
    {
        public LocalizationKey? Title { get; init; }

        public LocalizationKey? Description { get; init; }

        public bool IsWithDescription { get; init; }

        /// <summary>The profile that doesn't include the rewards yet; null when they have been granted.</summary>
        public LocalProfile? Owner { get; set; } = App.UserProfile;
    }
}
