/*
 * Hangs a cloth for one of the top three places and fills it with a player or a legion. Both Show
 * overloads set the flag or colours, switch the kind through ShowKind, write the texts, enable the
 * button and end in Unroll. RollUp takes the cloth back up and disables the button, so that the
 * next Show unrolls it again. OnResized places the parts from the flag's height.
 */
using System.Collections;
using System.Globalization;
using Duskroll.Engine.Interface;
using Duskroll.Players.Records;
using Duskroll.Social.Legions;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Windows;

/// <summary>Banner of one of the top three players, with the flag of the player's country.</summary>
internal sealed class BestBanner : Widget
{
    /// <summary>
    /// Share of the banner's height that the flag takes, unless WidestFlag limits it.
    /// </summary>
    private const float FlagPart = 0.54f;
    private const float WidestFlag = 1.05f;

    /// <summary>Width of a legion's sign relative to the banner.</summary>
    private const float SignPart = 0.62f;

    private static readonly Color _gold = new(0xFFD98A);

    private readonly int _place;
    private readonly Banner _cloth;
    private readonly PlaceMark _mark;
    private readonly Label _name;
    private readonly Label _score;
    private readonly WaitButton _press;
    private readonly Image _rank;
    private readonly LegionSign _sign = new() { Anchor = Anchor.Top, Pivot = new(0.5f) };
    /// <summary>
    /// Kept by RollUp and Unroll; decides whether the next Show unrolls the cloth or only swings
    /// it.
    /// </summary>
    private bool _isUp = true;

    public BestBanner(int place)
    {
        _place = place;
        var isFirst = place == 1;
        Children =
        [
            _cloth = new Banner(
                _sign,
                _mark = new PlaceMark(isFirst ? 88 : 82, isFramed: true) { Anchor = Anchor.Top, Pivot = new(0.5f) },
                _rank = new Image { Size = new(isFirst ? 62 : 58), StopsPointer = false, Anchor = Anchor.Top },
                _name = new Label(Look.Strong with { Size = isFirst ? 28 : 24, Weight = 700 })
                {
                    Anchor = Anchor.TopEdge, Height = 38, Align = Anchor.Centre, HasMarkup = false, Wraps = false,
                },
                _score = new Label(Look.Value with { Size = isFirst ? 31 : 26, Color = _gold })
                {
                    Anchor = Anchor.TopEdge, Height = 38, Align = Anchor.Centre, Wraps = false,
                })
            {
                Anchor = Anchor.Fill, Margins = default, Pivot = new(0.5f, 1), Rim = PlaceMark.ColorOf(place),
            },
            _press = new WaitButton("", new(new(Color.Clear), Look.Ink)) { Anchor = Anchor.Fill, Shines = false, Active = false },
        ];
        _mark.Place = place;
        RollUp();
    }

    /// <summary>
    /// Clears the cloth's colours as well as setting the flag, because the same banner may have
    /// shown a legion before.
    /// </summary>
    public void Show(PlayerLeaderboardItem.PlayerLeaderboardInfo player, Func<UniqueId, IEnumerator?> open)
    {
        (_cloth.Flag, _cloth.Colors, _rank.Picture) = (player.flag, null, player.rank);
        ShowKind(isLegion: false);
        _name.Text = player.name ?? "";
        // The score comes as text; null or anything that isn't a whole number counts as 0.
        _score.Text = $"{(long.TryParse(player.score, NumberStyles.Integer, CultureInfo.InvariantCulture, out var score) ? score : 0):N0}";
        (_press.Run, _press.Active) = (() => open(player.publicId), true);
        Unroll();
    }

    /// <summary>Shows a legion with its own colours.</summary>
    public void Show(Rankings.LegionInfoInRank legion, Func<UniqueId, IEnumerator?> open)
    {
        // An id that isn't found falls back to the first entry; missing metadata is looked up with
        // the default id.
        var colours = App.ClanBadgeBackgrounds.Get(legion.metadata?.icon?.background ?? default) ?? App.ClanBadgeBackgrounds[0];
        var sign = App.ClanBadgePatterns.Get(legion.metadata?.icon?.pattern ?? default) ?? App.ClanBadgePatterns[0];
        (_cloth.Flag, _cloth.Colors, _sign.Picture, _sign.IsOnLight) =
            (null, (colours.Color, colours.OtherColor), sign.Sprite, colours.IsLight);
        ShowKind(isLegion: true, colours.IsLight);
        (_name.Text, _score.Text) = (legion.name ?? "", $"{legion.score:N0}");
        (_press.Run, _press.Active) = (() => open(legion.clanId), true);
        Unroll();
    }

    public void RollUp()
    {
        (_isUp, _press.Active) = (true, false);
        _cloth.RollUp();
    }

    protected override void OnResized()
    {
        // Takes the smaller limit: a banner of 290 x 576 could have 311 by its height, but gets
        // 304.5 by its width.
        var flag = MathF.Min(Height * FlagPart, Width * WidestFlag);
        _cloth.FlagHeight = flag;
        _mark.Position = new(0, -flag);
        _rank.Position = new(0, -flag - 56);
        (_sign.Size, _sign.Position) = (new(Width * SignPart), new(0, (48 - flag) / 2));
        // Below the rank, which only players have.
        var top = flag + (_rank.Active ? 118 : 70);
        // With a flag of 304.5, a player's name starts at 422.5 and a legion's at 374.5; the score
        // follows 36 lower.
        _name.Margins = new(14, top, 14, 0);
        _score.Margins = new(14, top + 36, 14, 0);
    }

    private void ShowKind(bool isLegion, bool isOnLight = false)
    {
        (_rank.Active, _sign.Active) = (!isLegion, isLegion);
        // Gold text wouldn't be readable on a gold banner.
        (_name.Style, _score.Style) =
            (LegionSign.WriteOn(isOnLight, _name.Style), LegionSign.WriteOn(
                isOnLight, _score.Style with { Color = isLegion ? Look.Ink : _gold }));
        // The rank's visibility has just changed, and with it the top of the texts, though the
        // banner's size hasn't.
        OnResized();
    }

    /// <summary>Unrolls a new banner, the third place first; one that already hangs only swings.</summary>
    private void Unroll()
    {
        // Place 3 starts at once, place 2 after 0.12 and place 1 after 0.24.
        if (_isUp)
            _cloth.Unroll(0.12f * (3 - _place));
        else
            _cloth.Swing();
        _isUp = false;
    }
}
