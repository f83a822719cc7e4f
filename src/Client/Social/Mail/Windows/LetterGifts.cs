/*
 * Lays a letter's attachments in one row, crates first, and folds those without room into a last
 * tile that shows how many remain. Lay picks and measures the items for the current profile, and
 * the MailAnnexlData tiles then animate themselves.
 */
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Mail.Windows;

/// <summary>Attachments of a letter: they drop down one by one, and fly to their counters when they are collected.</summary>
public sealed class LetterGifts : Widget
{
    private const float Gap = 12;

    /// <summary>Width between the list of letters and the right edge.</summary>
    private const float Room = 1116;

    private readonly RowList<MailAnnexlData> _things;

    public LetterGifts() => Children =
    [
        _things = new RowList<MailAnnexlData>(
            static () => new MailAnnexlData(),
            new HorizontalLayout { Spacing = Gap, Align = Anchor.BottomRight, Stretch = false }) { Anchor = Anchor.Fill },
    ];

    public void Lay(Email.UserEmail letter)
    {
        if (letter.annex is not { } gift || App.UserProfile is not { } profile)
        {
            _things.Count = 0;
            return;
        }
        var annex = gift.ForWhoHas(profile);
        var counted = BundleItem.GetThings(annex).ToHashSet();
        // Ids that give no ChestData are dropped and repeated ones merged; FindCrate later matches
        // items to this list by thumbnail.
        var crates = annex.chests.Select(static id => App.Chests.Get(id)).OfType<ChestData>().Distinct().ToList();
        var place = 0;
        // Crates come first, since they are the largest.
        var items = BundleItem.Of(annex).OrderByDescending(item => FindCrate(item) != null).ToList();
        var shown = CountFitting(Room);
        if (shown < items.Count)
            shown = CountFitting(Room - MailAnnexlData.WidthOf(isCrate: false) - Gap);
        _things.Show(items[..shown], (thing, item) => thing.SetUp(item.Picture, Describe(item), place++, FindCrate(item)));
        if (shown < items.Count)
            _things.Add().SetUpRest(items[shown..], place);

        // The last item needs no gap after it, hence the limit of -Gap. Six plain items need 208
        // each: five fit into 1116, so the second count, with 1116 - 196 - 12 = 908, gives four,
        // and the last tile reads +2.
        int CountFitting(float room) => items.TakeWhile(item => (room -= MailAnnexlData.WidthOf(FindCrate(item) != null) + Gap) >= -Gap)
            .Count();

        ChestData? FindCrate(BundleItem item) => crates.Find(crate => crate.Thumbnail == item.Picture);

        string Describe(BundleItem item) => item.Amount == item.Name || (item.Amount == "1" && counted.Contains(item)) ? item.Name
            : (counted.Contains(item) ? Texts.Gifts : Texts.Gift).GetLocalized(item.Amount, item.Name);
    }

    public void FlyOff()
    {
        foreach (var thing in _things.Rows)
            thing.FlyOff();
    }
}
