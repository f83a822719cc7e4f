using Duskroll.Players.Records;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>What a bundle is on one tile of a ladder: its first thing, and how many more there are.</summary>
internal static class BundleFace
{
    public static Reward Of(Email.Annex? bundle)
    {
        var things = BundleItem.Of(bundle ?? new()).ToList();
        if (things.Count == 0)
            return new(Ui.Icons.Get("gold"), "–");
        var first = things[0];
        var text = Describe(first, bundle!.vipDays);
        return new(first.Picture, things.Count > 1 ? $"{text} +{things.Count - 1}" : text);
    }

    /// <summary>Sums leave days out; here they are.</summary>
    public static Email.Annex WithDaysOf(this Email.Annex bundle, Email.Annex? other)
    {
        bundle.vipDays = other?.vipDays ?? 0;
        return bundle;
    }

    /// <summary>A single thing is known by its name, many by their number.</summary>
    public static string Describe(BundleItem item, int vipDays) =>
        item.Name == Ui.Texts.DaysOfVip.GetLocalized($"{vipDays}") ? Texts.Days.GetLocalized($"{vipDays}")
        : item.Duration.Length > 0 ? item.Duration
        : item.Amount == "1" ? item.Name
        : item.Amount;
}
