/*
 * Stacks the title, the team score, the map line and a row for the legion's war, all built once in
 * the constructor. Show sets the title, score and map line from the result, ShowWar decides
 * separately whether the war row appears, and PlayEntrance runs the zoom of the title. None of the
 * three calls another, so the caller has to trigger each one it wants.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Social.Legions;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry;

/// <summary>Headline of the results: victory or defeat, the map, and the points for the legion's war.</summary>
public sealed class BattleOutcome : Widget
{
    private static readonly TextStyle _headline =
        Look.Title with { Size = 100, Weight = 900, Spacing = 12, Align = TextAlign.Centre, Shadow = new(0, 5) };
    private static readonly TextStyle _scoreStyle = Look.Heading with { Size = 50, Weight = 900, Shadow = new(0, 3) };

    private readonly Label _title = new(Battle.Texts.BattleOver, _headline) { Anchor = Anchor.Top, Position = new(0, -36), Wraps = false };
    /// <summary>
    /// The pivot is the right edge here and the left edge for the enemies, so both numbers grow
    /// away from the colon and longer scores don't cover it.
    /// </summary>
    private readonly Label _allies = new(_scoreStyle with { Color = Look.Ally })
    {
        Pivot = new(1, 0.5f), Position = new(-30, 0), Wraps = false,
    };
    private readonly Label _enemies = new(_scoreStyle with { Color = Look.Enemy })
    {
        Pivot = new(0, 0.5f), Position = new(30, 0), Wraps = false,
    };
    private readonly Widget _teams = new() { Anchor = Anchor.Top, Position = new(0, -180), Active = false };
    private readonly Label _where = new(Look.Caption with { Size = 21, Color = Look.Ink, Align = TextAlign.Centre })
    {
        Anchor = Anchor.Top, Position = new(0, -216), Wraps = false,
    };
    private readonly HorizontalLayout _war = new()
    {
        Anchor = Anchor.Top, Position = new(0, -246), Height = 40, Spacing = 12, Align = Anchor.Centre, Stretch = false, Active = false,
    };
    private readonly BadgeItemUI _legionBadge = new(40);
    private readonly Label _legion = new(Look.Strong with { Size = 24, Color = Look.Gold, Shadow = new(0, 2) })
    {
        // The name comes from the war's data, so markup in it is shown as plain characters.
        HasMarkup = false, Wraps = false,
    };
    private readonly Label _kills = new(Look.Value with { Size = 26, Color = Look.Ally }) { Wraps = false };
    private readonly AnimationPlayer _motion = new();

    public BattleOutcome()
    {
        Anchor = Anchor.Fill;
        _teams.Children = [_allies, new Label(":", _scoreStyle with { Color = Look.Muted }) { Wraps = false }, _enemies];
        _war.Children = [_legionBadge, _legion, new Image(Icons.Get("kills")) { Size = new(28), StopsPointer = false }, _kills];
        Children = [_title, _teams, _where, _war];
        // The title shrinks from 1.9 times its size to 0.96 at 0.14, slightly too small, and
        // settles at 1 at 0.2.
        _motion.Clips.Add(new("Come") { { Curve.Smooth((0, 1.9f), (0.14f, 0.96f), (0.2f, 1)), zoom => _title.Zoom = zoom } });
        Components.Add(_motion);
    }

    /// <summary>In modes without teams <paramref name="place"/> decides; 0 is the first place.</summary>
    public void Show(int allies, int enemies, bool isTeams, int place, string where)
    {
        // A tie isn't a win: 3 to 3 with teams gives a draw in the ink colour. Without teams the
        // scores don't affect the title, and place 2 is shown as 3.
        var isWon = isTeams ? allies > enemies : place == 0;
        _title.Text = isWon ? Battle.Texts.Victory
            : !isTeams ? Texts.Place.GetLocalized($"{place + 1}")
            : allies < enemies ? Battle.Texts.Defeat
            : Battle.Texts.Draw;
        _title.Color = isWon ? Look.Gold : Look.Ink;
        (_teams.Active, _allies.Text, _enemies.Text, _where.Text) = (isTeams, $"{allies}", $"{enemies}", where);
        // Without teams there is no score line between this and the title.
        _where.Position = new(0, isTeams ? -216 : -168);
    }

    public void PlayEntrance() => _motion.Play("Come");

    /// <summary>Shows the kills that count for the legion's war, if one is running.</summary>
    public void ShowWar(int kills)
    {
        // Hidden first, so that the early return leaves no row from a previous call. A war whose
        // end date equals the server time already counts as over.
        _war.Active = false;
        if (kills == 0 || App.ClanWar is not { valid: true } war || war.endDate <= App.ServerTime
            || App.UserProfile is not { HasClan: true } player || !App.FightsIn(war, player.PublicId))
            return;
        _war.Active = true;
        _legionBadge.UpdateBadge(war.clanBadgeBg, war.clanBadgePattern);
        (_legion.Text, _kills.Text) = (war.clanName ?? "", $"+{kills}");
    }
}
