/*
 * Fills one row of a past battle's scoreboard and makes it clickable. Setup either writes a
 * player's result into the labels and images that the base class provides or hands over to
 * SetEmpty, which puts a dash in every text. Build lays a transparent button over the row, and its
 * OnClick passes the id stored by Setup to PlayerSelected.
 */
using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud.Scores;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Events;
using Duskroll.Ui.Widgets;

namespace Duskroll.Players.Windows;

/// <summary>A player in the scoreboard of a past battle. A click opens the player's profile.</summary>
public sealed class BattleStatusPlayerHistory : BattleStatusPlayerInfo
{
    private const string EmptySign = "-";

    private UniqueId _publicId;

    /// <summary>Called with the clicked player's id; returns a routine to wait for, or null.</summary>
    public Func<UniqueId, IEnumerator?>? PlayerSelected { get; set; }

    /// <summary>In a team battle each team has its own places.</summary>
    public void Setup(UserBattleHistoryScoreboard.ResultInfo result, bool isTeams, int scoreboardIndex)
    {
        // Stored before the check for an empty result, so a reused row doesn't open its former
        // player's profile.
        _publicId = result.publicId;
        var info = result.result;
        FlagImage.Active = RankImage.Active = !result.isEmptyResult;
        if (result.isEmptyResult || info == null)
        {
            SetEmpty();
            return;
        }
        SetSideBarSprite(result.isAlly);
        // Places start at 1 in each team: if a team has 15 places, index 17 gives 17 % 15 + 1 = 3.
        // Without teams the rank comes from the result.
        RankText.Text = isTeams ? $"{(scoreboardIndex % ScoreTable.NumTeamPlayers) + 1}" : $"{info.battlefieldRank}";
        var flags = GameData.Current.Flags;
        // An id that the game data doesn't know falls back to the first flag, as the rank below
        // does to the first rank.
        FlagImage.Picture = (flags.Get(info.flagId) ?? flags[0]).Sprite;
        RankImage.Picture = (App.Ranks.Get(info.rankId) ?? App.Ranks[0]).Sprite;
        // Escapes markup in names that players have chosen.
        var tag = string.IsNullOrEmpty(info.clanName) ? "" : $"[{Markup.Escape(info.clanName)}]";
        // Non-breaking spaces keep the name and clan tag from being split across lines.
        NameText.Text = $"{Markup.Escape(info.nickname ?? "")} <color=#{Look.Gold.ToHex()}>{tag}</color>".Replace(' ', '\u00A0');
        (ScoreText.Text, KillsText.Text, DeathsText.Text) = ($"{info.battleHistoryScore}", $"{info.kills}", $"{info.deaths}");
        // A player without a known skill gets no skill image.
        var skill = App.NetworkManager.Skills.Get(info.skillId);
        (SkillImage.Picture, SkillImage.Active) = (skill?.ThumbnailTransparent, skill != null);
        SetColor(result.isHistoryOwner ? TeamsColor.Allies : TeamsColor.Normal);
        if (result.isHistoryOwner)
            HightlightOn(isAlly: true);
        else
            HightlightOff();
    }

    public void SetEmpty()
    {
        FlagImage.Active = RankImage.Active = SkillImage.Active = TeamSideBar.Active = false;
        foreach (var text in (ReadOnlySpan<Label>)[RankText, NameText, ScoreText, KillsText, DeathsText])
            text.Text = EmptySign;
        SetColor(TeamsColor.Normal);
        HightlightOff();
    }

    /// <summary>Empty places aren't clickable.</summary>
    public IEnumerator? OnClick() => _publicId == UniqueId.Empty ? null : PlayerSelected?.Invoke(_publicId);

    protected override void Build()
    {
        base.Build();
        // Filling the row makes all of it clickable, and the button waits for the routine that
        // OnClick returns, if there is one.
        Object.AddChild(new WaitButton("", new(new(Color.Clear), Look.Ink)) { Anchor = Anchor.Fill, Run = OnClick }.Object);
    }

    private void SetColor(Color color)
    {
        foreach (var text in (ReadOnlySpan<Label>)[RankText, NameText, ScoreText, KillsText, DeathsText])
            text.Color = color;
    }
}
