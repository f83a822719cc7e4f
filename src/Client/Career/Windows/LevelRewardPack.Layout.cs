/*
 * Builds the widgets of the level page and turns single levels into what they show. MakePage
 * creates the widgets and keeps the changing ones in fields, so it has to run before Refresh fills
 * them. Refresh then calls ShowGift for the one level presented above, and MakeStep for each level
 * when the ladder is rebuilt. A step's mark chooses its level, while its tile either collects the
 * gift or chooses the level too, depending on StageOf.
 */
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events.Windows;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

public sealed partial class LevelRewardPack
{
    private static readonly ButtonStyle _reached = new(Look.Main.Panel with { Cut = 12 }, Look.OnAmber);
    private static readonly ButtonStyle _coming = new(Look.Field with { Cut = 12 }, Look.Muted);
    private static readonly ButtonStyle _golden = new(Look.Field with { Cut = 12, BorderColor = Look.Gold }, Look.Muted);

    /// <summary>
    /// MakePage assigns these fields, so nothing may read them before the page is made.
    /// </summary>
    private Label _caption = null!;
    private Label _title = null!;
    private Label _note = null!;
    private Label _level = null!;
    private Label _way = null!;
    private Meter _meter = null!;
    private Image _thing = null!;
    private Ladder _levels = null!;

    protected override IEnumerable<Widget> MakePage() =>
    [
        _thing = new Image { Anchor = Anchor.TopRight, Position = new(-300, -190), Size = new(380), StopsPointer = false },
        _caption = new Label(Look.Caption with { Color = Look.AmberLight, Size = 22 })
        {
            Anchor = Anchor.TopLeft, Position = new(80, -217), Size = new(740, 32), Wraps = false,
        },
        _title = new Label(Headline) { Anchor = Anchor.TopLeft, Position = new(78, -252), Size = new(940, 104), Wraps = false },
        _note = new Label(Look.Body with { Size = 27, Shadow = new(0, 2) })
        {
            Anchor = Anchor.TopLeft, Position = new(80, -348), Size = new(940, 40), Wraps = false,
        },
        _level = new Label(Look.Value with { Size = 40, Weight = 800 })
        {
            Anchor = Anchor.TopLeft, Position = new(80, -420), Size = new(360, 50), Wraps = false,
        },
        _way = new Label(Look.Strong with { Size = 24 })
        {
            Anchor = Anchor.TopLeft, Position = new(320, -428), Size = new(500, 40), Align = Anchor.Right, Wraps = false,
        },
        _meter = new Meter { Anchor = Anchor.TopLeft, Position = new(80, -480), Size = new(740, 20) },
        _levels = new Ladder { Anchor = Anchor.BottomEdge, Margins = new(0, 0, 0, 34), Height = 424 },
    ];

    private void ShowGift(LocalProfile profile, PlayerLevelData level)
    {
        _caption.Text = level == profile.PlayerLevel ? Texts.YourLevel : Texts.AtLevel.GetLocalized($"{level.Level}");
        // Null for a level without a gift; the tank, the paint or decal and the item below are
        // then null too, which leaves the texts to what the level opens or to its gold.
        var gift = LevelGifts.Of(level)?.rewards;
        // OfType also drops nulls, so an id that finds no tank is passed over for the next one.
        var tank = gift?.duroz.Select(id => GameData.Current.Tanks.Get(id)).OfType<TankData>().FirstOrDefault();
        // A paint goes before a decal, and only the first of each is considered.
        var worn = (TankCustomsData?)gift?.patterns.Select(id => GameData.Current.Patterns.Get(id)).FirstOrDefault()
            ?? gift?.decals.Select(id => GameData.Current.Decals.Get(id)).FirstOrDefault();
        // Title and note come from the first of these that exists: tank, opened things, item,
        // gold. With three opened things the first gives the title and the note lists the other
        // two.
        var opened = LevelOpening.Of(level).ToList();
        var item = gift == null ? null : BundleItem.Of(gift).FirstOrDefault();
        (_title.Text, _note.Text) = tank != null ? (tank.Title, Texts.TankAsGift.GetLocalized(
            $"{tank.BaseStoreInfo.HardCurrency.OriginalValue:N0}"))
            : opened.Count > 0 ? (opened[0].Name, opened.Count == 1
                ? opened[0].Note
                : Texts.OpensAsWell.GetLocalized(Wording.List(opened.Skip(1).Select(static thing => thing.Name))))
            : item != null ? (item.Name, item.Description ?? Texts.CrateAsGift)
            : (Texts.GoldAndFuel.GetLocalized($"{level.HardCurrencyReward}"), Texts.EveryLevelBringsIt);
        // A tank, paint or decal goes to Present instead of the flat picture, even where the title
        // names an opened thing.
        var isAlone = tank == null && worn == null;
        (_thing.Picture, _thing.Active) =
            (opened.FirstOrDefault()?.Picture ?? item?.Picture, isAlone && (opened.Count > 0 || item != null));
        if (_thing.Active)
            PresentEvening();
        else
            Present(profile, tank == null ? [] : [tank], worn);
    }

    private Ladder.Step MakeStep(LocalProfile profile, PlayerLevelData level)
    {
        var gift = LevelGifts.Of(level);
        var (isOwn, stage) = (level == profile.PlayerLevel, StageOf(profile, level, gift));
        // Being reached outweighs the stage, so the golden border is left to levels ahead with an
        // unclaimed tank.
        var style = profile.PlayerLevel >= level ? _reached : stage == RewardTile.Stage.Locked ? _golden : _coming;
        var mark = new Button($"{level.Level}", style) { Size = new(isOwn ? 92 : 72), Clicked = () => Choose(level) };
        mark.Label!.Style = mark.Label.Style with { Size = isOwn ? 44 : 33, Weight = 800 };
        var content = gift == null ? null : ContentOf(gift, profile);
        // Without a gift the tile shows what the level opens, or its gold.
        var tile = new RewardTile(content != null ? BundleFace.Of(content) : FaceOf(level))
        {
            Size = new(216, 244), State = stage,
            Kind = content == null ? "" : stage == RewardTile.Stage.Taken ? Ui.Texts.Taken : KindOf(content),
        };
        // Only the look changes here: the local stage stays Ready, so the tile still gets Run and
        // a press is answered by the message in GetTargetReward. StageOf gives Ready only with a
        // gift, so content and gift aren't null here.
        if (stage == RewardTile.Stage.Ready && !profile.HasRoomFor(content!))
            (tile.State, tile.Kind) = (RewardTile.Stage.Next, Texts.NoRoomYet);
        if (stage == RewardTile.Stage.Ready)
            tile.Run = () => GetTargetReward(gift!);
        else
            tile.Clicked = () => Choose(level);
        return new(mark, "", "", tile);
    }

    /// <summary>
    /// A gift with several kinds is named after the first in the order tank, paint, decal; one with
    /// none of them gets no word.
    /// </summary>
    private static string KindOf(Email.Annex gift) =>
        gift.duroz.Count > 0 ? Texts.Tank : gift.patterns.Count > 0 ? Texts.Paint : gift.decals.Count > 0 ? Texts.Decal : "";

    /// <summary>
    /// For levels without a gift. Three opened things show the first one's picture and its name
    /// with "+2"; a level that opens nothing shows its gold.
    /// </summary>
    private static Reward FaceOf(PlayerLevelData level)
    {
        var opened = LevelOpening.Of(level).ToList();
        return opened.Count == 0 ? new(Icons.Get("gold"), $"+{level.HardCurrencyReward}")
            : new(opened[0].Picture, opened.Count > 1 ? $"{opened[0].Name} +{opened.Count - 1}" : opened[0].Name);
    }
}
