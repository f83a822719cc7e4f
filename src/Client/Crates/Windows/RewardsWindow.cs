using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>What was won, thing by thing. Closing it gives it to the player.</summary>
public sealed partial class RewardsWindow : ClaimWindow<RewardsWindow.Gift>, IRewardsWindow
{
    private Gift? _taken;
    private Gift? _last;

    /// <summary>Shows a bundle over what is open now, and gives it to the player.</summary>
    public static void Open(Email.Annex rewards, ClanWarRewards? chestRewards = null)
    {
        if (App.ScreenManager is not { } manager)
            return;
        var window = manager.Take<RewardsWindow>();
        window.SetUp(rewards, chestRewards);
        window.Append();
    }

    /// <summary>Shows what a purchase brought.</summary>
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

    /// <summary>Two bundles at once.</summary>
    [Unused]
    public void SetUp(Email.Annex rewards, Email.Annex extraRewards, ClanWarRewards? chestRewards) =>
        Offer(new([rewards, extraRewards], chestRewards));

    /// <summary>What a purchase brought. The store has given it to the player already.</summary>
    public void SetupIapReward(Store.IBuyable buyable) =>
        Offer(new([AnnexRewardsController.ConvertRewards(buyable)], null) { Owner = null });

    /// <summary>The weekend's reward is asked for now: the server forgets it with the next battle, and the player may go into that, or
    /// close the game, with this window open.</summary>
    public void SetUpCustom(Email.Annex rewards, LocalizationKey? title, LocalizationKey? description)
    {
        if (App.UserProfile is { WeekendActivityBattleReward: { } battle } player && rewards == player.WeekendActivityReward)
            ClaimWeekend(player, battle);
        Offer(new([rewards], null) { Title = title, Description = description });
    }

    /// <summary>One bundle after the other. The crates come with the first.</summary>
    public void ShowTwice(Email.Annex specialRewards, Email.Annex rewards, ClanWarRewards? chestRewards, bool isWithDescription)
    {
        SetUp(specialRewards, chestRewards, isWithDescription);
        SetUp(rewards, isWithDescription: true);
    }

    /// <summary>What was set up last is only shown: the player has it already.</summary>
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
        // A profile that was fetched in the meantime holds it already.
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

    /// <summary>What is shown at one time.</summary>
    public sealed record Gift(List<Email.Annex> Bundles, ClanWarRewards? Crates)
    {
        public LocalizationKey? Title { get; init; }

        public LocalizationKey? Description { get; init; }

        public bool IsWithDescription { get; init; }

        /// <summary>Whose profile does not know of it yet; none when it was given before.</summary>
        public LocalProfile? Owner { get; set; } = App.UserProfile;
    }
}
