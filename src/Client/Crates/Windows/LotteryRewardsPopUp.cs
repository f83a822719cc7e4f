/*
 * Presents the prizes of a draw and adds them to the profile that was current when they were
 * offered. SetUp packs prizes, crates and profile into a Win, Fill turns it into medals, and Claim
 * credits it. Claim also leaves the win in a field for GoOn, which opens the crates that came with
 * it, so GoOn relies on Claim having run before.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>Prizes of one or ten draws. They are added to the profile when the window closes.</summary>
public sealed class LotteryRewardsPopUp : ClaimWindow<LotteryRewardsPopUp.Win>
{
    private readonly RowList<LotteryRewardItem> _items = new(
        static () => new LotteryRewardItem(),
        new CardGrid { CellSize = new(280), Spacing = new(40, 24), StartsInMiddle = true, FirstRises = true });
    private RewardStage _stage = null!;
    /// <summary>
    /// Set by Claim and cleared by GoOn, so that the same crates aren't opened twice.
    /// </summary>
    private Win? _taken;

    public void SetUp(List<Email.Annex> rewards, ClanWarRewards? chestRewards) => Offer(new(rewards, chestRewards, App.UserProfile));

    public void OnButtonClick() => Back();

    protected override void Build() => Children =
    [
        _stage = new RewardStage(_items),
        new MainButton(Texts.Collect, MainButton.Claim)
        {
            Anchor = Anchor.Bottom, Position = new(0, 60), Size = new(450, 128), Clicked = OnButtonClick,
        },
    ];

    protected override void Fill(Win win)
    {
        // Counts bundles and not medals, as one bundle can yield several.
        _stage.Title = win.Rewards.Count > 1 ? Texts.Draws.GetLocalized($"{win.Rewards.Count}") : Texts.OneDraw.GetLocalized();
        var things = win.Rewards.SelectMany(bundle => GetThings(bundle).Select(thing => (thing, bundle.rarity))).ToList();
        // The rarest prize is placed in the middle.
        if (things.Count > 0 && things.MaxBy(static won => won.rarity) is var best && things.Remove(best))
            things.Insert(0, best);
        var isToCome = win.Owner == App.UserProfile;
        _items.Show(things, (item, won) =>
        {
            var (thing, rarity) = won;
            var (isOne, name) = (thing.Amount is "1", thing.GetName(isToCome));
            // With a duration of "3 d", one piece shows "3 d" and two show "3 d x 2", with the
            // name below. Without a duration, a single piece shows its name in place of the amount
            // and leaves the name line empty, while 500 pieces show "500" and the name.
            item.SetUp(
                thing.Picture, thing.Duration.Length > 0 ? isOne ? thing.Duration : $"{thing.Duration} x {thing.Amount}"
                    : isOne ? name
                    : thing.Amount, rarity,
                isOne && thing.Duration.Length == 0 ? "" : name);
            item.ZoomUpIcon(thing.Zoom);
        });
        // Matches the order above, where the rarest prize was moved to index 0.
        _stage.ComeOneByOne(startsWithBest: true);
    }

    protected override void Claim(Win win)
    {
        _taken = win;
        // If the profile has been replaced since the offer, the prizes aren't added to either one.
        if (win.Owner == null || win.Owner != App.UserProfile)
            return;
        var all = LocalProfile.SumUp(win.Rewards);
        win.Owner.GainSilently(() => win.Owner.ApplyAnnexReward(all));
    }

    protected override void GoOn()
    {
        base.GoOn();
        // Passes on the same owner, so the crates are credited to the profile that got the prizes.
        // Without crates the call returns at once.
        ClanWarClaimRewardPopUp.Open(_taken?.Crates, _taken?.Owner);
        _taken = null;
    }

    /// <summary>Returns the prizes that a medal can show; without any, the whole bundle.</summary>
    private static IEnumerable<BundleItem> GetThings(Email.Annex bundle)
    {
        List<BundleItem> things =
        [
            .. BundleItem.GetMoney(bundle), .. BundleItem.GetThings(bundle), .. BundleItem.GetScore(bundle),
            .. BundleItem.GetPoints(bundle),
        ];
        return things.Count > 0 ? things : BundleItem.Of(bundle);
    }

    /// <summary>Prizes of one request, with the profile that doesn't include them yet.</summary>
    public sealed record Win(List<Email.Annex> Rewards, ClanWarRewards? Crates, LocalProfile? Owner);
}
