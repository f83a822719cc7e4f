using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>Shows won crates one after the other, to be opened. Closing the window keeps their contents.</summary>
public sealed class ClanWarClaimRewardPopUp : ClaimWindow<ClanWarClaimRewardPopUp.Crate>, IChestRewardsPopup
{
    private readonly ChestOpener _crate = new() { Position = new(0, -20), Size = new(420, 340), Yaw = 205 };
    private WindowFrame _frame = null!;

    /// <summary>Shows crates that came with another reward. <paramref name="owner"/> is null when the profile already includes their
    /// contents.</summary>
    public static void Open(ClanWarRewards? crates, LocalProfile? owner)
    {
        if (crates is not { rewards.Count: > 0 })
            return;
        if (App.ScreenManager is not { ActiveInScene: true } manager)
        {
            // Outside the menus the contents are added without being shown.
            if (owner != null && owner == App.UserProfile)
                crates.rewards.ForEach(crate => owner.Reward(crate, isDoubleChestReward: false));
            return;
        }
        var window = manager.Take<ClanWarClaimRewardPopUp>();
        window.Setup(crates, -1, owner);
        window.Append();
    }

    /// <summary>Adds the crates of a war or of a bundle. <paramref name="warLevel"/> is shown in their titles, if any.</summary>
    public void Setup(ClanWarRewards rewards, long warLevel) => Setup(rewards, warLevel, App.UserProfile);

    private void Setup(ClanWarRewards rewards, long warLevel, LocalProfile? owner) =>
        rewards.rewards?.ForEach(crate => Add(new(crate, App.Chests.Get(crate.chestId), warLevel, owner)));

    /// <summary>Adds a crate whose contents the profile already includes.</summary>
    public void Setup(ChestRewards rewards, ChestData? chestData, long warLevel) =>
        Add(new(rewards, App.Chests.Get(rewards.chestId) ?? chestData, warLevel, null));

    void IChestRewardsPopup.Setup(ChestRewards rewards, ChestData? chest, int index) => Setup(rewards, chest, index);

    void IChestRewardsPopup.Setup(ClanWarRewards rewards, int index) => Setup(rewards, index);

    public void OpenChest() => Back();

    protected override void Build() => Children =
    [
        _frame = new WindowFrame(this, "", new Label(Texts.ForYou, Look.Note) { Align = Anchor.Centre }, new Widget { Height = 400 })
        {
            Width = 760, Actions = [new Button(Texts.Open, Look.Claim) { Clicked = OpenChest, TakesEnter = true }],
        },
        _crate,
    ];

    protected override void OnCreated()
    {
        base.OnCreated();
        App.ScreenManager?.Take<ChestOpeningView>().EventOnCloseTransitionStarted += _ => base.GoOn();
    }

    protected override void Fill(Crate crate)
    {
        _frame.Title = crate.Data?.GetTitle(crate.WarLevel) ?? "";
        _crate.Show(crate.Data);
        _crate.Shaking = 0.25f;
    }

    protected override void Claim(Crate crate)
    {
        Host.Get<Wallet>().Unopened.Remove(crate.Contents);
        if (crate.Owner != null && crate.Owner == App.UserProfile)
            crate.Owner.Reward(crate.Contents, isDoubleChestReward: false);
    }

    protected override void Celebrate(Crate crate) => ChestOpeningView.Open([crate.Contents], crate.Data, crate.WarLevel);

    /// <summary>Contents that the profile already includes are subtracted from the counters until the crate is opened.</summary>
    private void Add(Crate crate)
    {
        if (crate.Owner == null)
            Host.Get<Wallet>().Unopened.Add(crate.Contents);
        Offer(crate);
    }

    /// <summary>The next crate is shown after this one's contents.</summary>
    protected override void GoOn()
    {
    }

    /// <summary>A crate, its contents, and the profile that doesn't include them yet.</summary>
    public sealed record Crate(ChestRewards Contents, ChestData? Data, long WarLevel, LocalProfile? Owner);
}
