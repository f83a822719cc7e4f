/*
 * Builds the reward window and fills it with one gift at a time. Fill sets the texts, creates the
 * cells and then starts their entrance. The profile watch calls only FillCells, so updated counts
 * appear without repeating the animation.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

public sealed partial class RewardsWindow
{
    private readonly AnnexRewardsController _annexController = new(1.3f);
    private RewardStage _stage = null!;
    private string _owned = "";

    protected override void Build()
    {
        Children =
        [
            _stage = new RewardStage(_annexController) { Clicked = HideAllDescription },
            new MainButton(Texts.Collect, MainButton.Claim)
            {
                Anchor = Anchor.Bottom, Position = new(0, 60), Size = new(450, 128), Clicked = OnButtonClick,
            },
        ];
        // Crates opened above this window change the number of items owned.
        Components.Add(new ProfileWatch(_ =>
        {
            // Compares the counts with those at the last fill, so other profile changes don't
            // rebuild the cells and close an open description.
            if (Current is { IsWithDescription: true } gift && CountOwned(gift) != _owned)
                FillCells(gift);
        }));
    }

    protected override void Fill(Gift gift)
    {
        (_stage.Title, _stage.Description) = ((gift.Title ?? Texts.Rewards).GetLocalized(), gift.Description?.GetLocalized() ?? "");
        FillCells(gift);
        _stage.ComeOneByOne();
    }

    /// <summary>
    /// Joins the counts into one text that is easy to compare: items owned 2, 0 and 15 times give
    /// "2 0 15".
    /// </summary>
    private static string CountOwned(Gift gift) =>
        string.Join(' ', gift.Bundles.SelectMany(BundleItem.Of).Select(static thing => thing.Owned));

    private void FillCells(Gift gift)
    {
        _owned = CountOwned(gift);
        _annexController.Clear();
        // Once Claim has set _taken, a refill no longer marks the gift's rewards as still to come;
        // the same goes for a gift whose owner isn't the current profile.
        foreach (var bundle in gift.Bundles)
            _annexController.CreatItem(
                bundle, isWithDescription: gift.IsWithDescription, isToCome: gift != _taken && gift.Owner == App.UserProfile);
    }
}
