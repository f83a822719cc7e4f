using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Mail.Windows;

/// <summary>What came with a letter: it drops down in front of it, thing by thing, and flies to where it belongs when it is
/// taken.</summary>
public sealed class LetterGifts : Widget
{
    private const int Most = 5;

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
        // The largest stands at the left.
        var items = BundleItem.Of(annex).OrderByDescending(item => FindCrate(item) != null).Take(Most).ToList();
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
