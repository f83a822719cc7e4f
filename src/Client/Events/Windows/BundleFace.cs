using Duskroll.Players.Records;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>Shows a bundle of rewards on a single tile: the first reward, and the number of others.</summary>
internal static class BundleFace
{
    public static Reward Of(Email.Annex? bundle)
    {
        var things = BundleItem.Of(bundle ?? new()).ToList();
        if (things.Count == 0)
            return new(Ui.Icons.Get("gold"), "–");
        var first = things[0];
        var text = Describe(first);
        return new(first.Picture, things.Count > 1 ? $"{text} +{things.Count - 1}" : text);
    }

    /// <summary>A single item is described by its name, several by their number.</summary>
    public static string Describe(BundleItem item) =>
        item.Kind == RewardKind.VipDays ? Texts.Days.GetLocalized(item.Amount)
        : item.Duration.Length > 0 ? item.Duration
        : item.Amount == "1" ? item.Name
        : item.Amount;
}
