/*
 * Holds the widgets of one scoreboard row for other code to fill, and sets its side bar and
 * highlight. Build assigns the properties, so they can't be used before it has run.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud.Scores;

/// <summary>A player's row in the scoreboard.</summary>
public partial class BattleStatusPlayerInfo : Widget
{
    public Image TeamSideBar { get; private set; } = null!;

    public Label RankText { get; private set; } = null!;

    public Image FlagImage { get; private set; } = null!;

    public Image RankImage { get; private set; } = null!;

    public Image SkillImage { get; private set; } = null!;

    public Image Revenge { get; private set; } = null!;

    public Label NameText { get; private set; } = null!;

    public Image ArrowImage { get; private set; } = null!;

    public Label ScoreText { get; private set; } = null!;

    public Label KillsText { get; private set; } = null!;

    public Label DeathsText { get; private set; } = null!;

    [ForTests]
    public bool IsHighlighted => _background.Active;

    /// <summary>
    /// Also activates the bar, so a row whose bar was hidden shows it again.
    /// </summary>
    public void SetSideBarSprite(bool isAlly)
    {
        TeamSideBar.Active = true;
        TeamSideBar.Color = isAlly ? Look.Ally : Look.Enemy;
    }

    /// <summary>Highlights the row of the local player, or of an enemy.</summary>
    public void HightlightOn(bool isAlly)
    {
        _background.Active = true;
        // The style is chosen at each call, since a row may change between the two highlights.
        _background.Style = isAlly ? _self : _enemy;
    }

    /// <summary>
    /// Leaves the style as it is; HightlightOn sets it anew.
    /// </summary>
    public void HightlightOff() => _background.Active = false;
}
