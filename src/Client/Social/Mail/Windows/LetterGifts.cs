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
    private const int MaxItems = 5;

    private readonly RowList<MailAnnexlData> _things;

    public LetterGifts() => Children =
    [
        _things = new RowList<MailAnnexlData>(
            static () => new MailAnnexlData(),
            new HorizontalLayout { Spacing = 12, Align = Anchor.BottomRight, Stretch = false }) { Anchor = Anchor.Fill },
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
        var crates = annex.chests.Select(static id => App.Chests.Get(id)).OfType<ChestData>().Distinct().ToList();
        var place = 0;
        // Crates come first, since they are the largest.
        var items = BundleItem.Of(annex).OrderByDescending(item => FindCrate(item) != null).Take(MaxItems).ToList();
        _things.Show(items, (thing, item) => thing.SetUp(item.Picture, Describe(item), place++, FindCrate(item)));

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
