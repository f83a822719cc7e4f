using Duskroll.Players.Records;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

public sealed partial class SevenDayCheckIn
{
    /// <summary>Returns a picture and a caption for a bundle: the name of things that are given one by one, otherwise the amount.</summary>
    public static CheckinItemInfo GetTitleAndImage(Email.Annex reward) => BundleItem.FaceOf(reward) switch
    {
        null => new(null, ""),
        { Kind: RewardKind.Pattern or RewardKind.Decal or RewardKind.Crate or RewardKind.Tank } thing => new(thing.Picture, thing.Name),
        { Kind: RewardKind.FreeFuel } fuel => new(fuel.Picture, fuel.Duration),
        var item => new(item.Picture, $"x{item.Amount}"),
    };

    /// <summary>Picture and caption of a reward.</summary>
    public readonly record struct CheckinItemInfo(Picture? Image, string TitleOrNumber);
}
