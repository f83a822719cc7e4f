using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>Won crates, one after the other: each is opened from here, and none is lost when the player closes it instead.</summary>
public sealed class ClanWarClaimRewardPopUp : ClaimWindow<ClanWarClaimRewardPopUp.Crate>, IChestRewardsPopup
{
    private readonly ChestOpener _crate = new() { Position = new(0, -20), Size = new(420, 340), Yaw = 205 };
    private WindowFrame _frame = null!;

    /// <summary>Shows crates that came with something else. None owns them when the player's profile holds them already.</summary>
    public static void Open(ClanWarRewards? crates, LocalProfile? owner)
    {
        if (crates is not { rewards.Count: > 0 })
            return;
        if (App.ScreenManager is not { ActiveInScene: true } manager)
        {
            // Who has left the menus meanwhile has it all the same.
            if (owner != null && owner == App.UserProfile)
                crates.rewards.ForEach(crate => owner.Reward(crate, isDoubleChestReward: false));
            return;
        }
        var window = manager.Take<ClanWarClaimRewardPopUp>();
        window.Setup(crates, -1, owner);
        window.Append();
    }

    /// <summary>The crates of a war, whose level may stand in their titles, or of any bundle.</summary>
    public void Setup(ClanWarRewards rewards, long warLevel) => Setup(rewards, warLevel, App.UserProfile);

    private void Setup(ClanWarRewards rewards, long warLevel, LocalProfile? owner) =>
        rewards.rewards?.ForEach(crate => Add(new(crate, App.Chests.Get(crate.chestId), warLevel, owner)));

    /// <summary>A crate whose contents the player has already.</summary>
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
        _crate.Unrest = 0.25f;
    }

    protected override void Claim(Crate crate)
    {
        Host.Get<Wallet>().Unopened.Remove(crate.Contents);
        if (crate.Owner != null && crate.Owner == App.UserProfile)
            crate.Owner.Reward(crate.Contents, isDoubleChestReward: false);
    }

    protected override void Celebrate(Crate crate) => ChestOpeningView.Open([crate.Contents], crate.Data, crate.WarLevel);

    /// <summary>What he has already, but hasn't seen, isn't in his purse before he opens it.</summary>
    private void Add(Crate crate)
    {
        if (crate.Owner == null)
            Host.Get<Wallet>().Unopened.Add(crate.Contents);
        Offer(crate);
    }

    /// <summary>The next one comes when this one has been looked at.</summary>
    protected override void GoOn()
    {
    }

    /// <summary>One crate, what was in it, and whose profile does not know of that yet.</summary>
    public sealed record Crate(ChestRewards Contents, ChestData? Data, long WarLevel, LocalProfile? Owner);
}
