/*
 * Writes the score entries into the fixed rows of the board. UpdateView chooses the lists, Fill
 * maps each list to a range of rows, and UpdateRank or HideSlot sets every row in that range. The
 * lists must already be filled and in ranking order, since nothing is sorted here. Updating also
 * changes state: MarkChange stores the shown position in the entry, to detect the next move.
 */
using Duskroll.Battle.Net;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Battle.View.Hud.Scores;

// Content of the rows.
public sealed partial class ScoresWindow
{
    /// <summary>Seconds for which a change of place is marked.</summary>
    private const float ArrowDeltaActive = 3;

    private void UpdateView()
    {
        // The split into teams and the side bars depend on the local player's entry, so no row is
        // written before it is known.
        if (_localData == null)
            return;
        if (_isTeams)
        {
            Fill(0, ScoreTable.NumTeamPlayers, _blueScores);
            Fill(ScoreTable.NumTeamPlayers, ScoreTable.NumTeamPlayers, _redScores);
        }
        else
        {
            Fill(0, ScoreTable.NumPlayers, _allScores);
        }
    }

    private void Fill(int first, int rows, List<ScorePlayerData> scores)
    {
        // Entries beyond the range are not shown. With two enemies, rows 4 and 5 are filled, and 6
        // and 7 get dashes.
        for (var i = 0; i < rows; i++)
        {
            if (i < scores.Count)
                UpdateRank(first + i, i + 1, scores[i]);
            else
                HideSlot(Board.Rows[first + i]);
        }
    }

    /// <summary>
    /// The place is the index in the whole table, the position counts from 1 within the list: the
    /// second enemy has place 5 and position 2.
    /// </summary>
    private void UpdateRank(int place, int position, ScorePlayerData entry)
    {
        var row = Board.Rows[place];
        var isKiller = !_timedOut && App.NetworkManager.LocalController is { } local && local.WhoKilledMe == entry.Id;
        // Rows belong to places, not players, so the highlight of whoever stood here before must
        // go first.
        row.HightlightOff();
        if (entry.LocalPlayer)
        {
            row.HightlightOn(true);
            _rankImage.Number = place + 1;
            ResultsWindow?.RankIndex = place;
        }
        else if (isKiller)
        {
            row.HightlightOn(false);
        }
        row.Revenge.Active = isKiller;
        // Only an existing, destroyed tank dims its row; a player whose tank is gone stays fully
        // visible.
        var alpha = _timedOut || !entry.Tank.Exists() || entry.Tank.IsAlive ? 1 : 0.5f;
        row.NameText.Color = row.ScoreText.Color = row.KillsText.Color = row.DeathsText.Color = TeamsColor.Normal.Fade(alpha);
        row.RankText.Color = TeamsColor.Normal;
        row.SetSideBarSprite(entry.Team == _localData!.Team);
        Show(row.FlagImage, entry.Profile.CountryFlag?.Sprite);
        Show(row.RankImage, entry.Profile.Rank?.Sprite);
        Show(row.SkillImage, entry.Profile.EquippedTechSkill?.ThumbnailTransparent);
        row.NameText.Text = NameOf(entry.Profile);
        // Between lives, the rows have no room for a long clan tag.
        if (row.NameText.IsTooLongFor(row.NameText.Rect.Width))
            row.NameText.Text = NameOf(entry.Profile, hasTag: false);
        row.RankText.Text = $"{position}";
        row.ScoreText.Text = $"{entry.Score.Score}";
        row.KillsText.Text = $"{entry.Score.Kills}";
        row.DeathsText.Text = $"{entry.Score.Deaths}";
        MarkChange(row, position, entry);
    }

    private static void Show(Image image, Picture? picture)
    {
        image.Picture = picture;
        image.Active = picture != null;
    }

    /// <summary>Nickname and clan tag without line breaks. Both are escaped, since they could contain markup. The tag fades with the
    /// label.</summary>
    private static string NameOf(BattleProfile player, bool hasTag = true)
    {
        var tag = hasTag && player.ClanName.Length > 0 ? $"[{Markup.Escape(player.ClanName)}]" : "";
        // Only the names are escaped, as the colour markup must still take effect.
        return $"{Markup.Escape(player.Nickname)} <color=#{Look.Gold.ToHex()}>{tag}</color>".Replace(' ', '\u00A0');
    }

    /// <summary>Marks a change of place with an arrow, down for a lower place and up for a higher one.</summary>
    private void MarkChange(BattleStatusPlayerInfo row, int position, ScorePlayerData entry)
    {
        if (entry.LastSeenRank >= 0 && position != entry.LastSeenRank)
        {
            // A move from 3 to 2 gives a scale of -1, which flips the downward arrow to point up.
            row.ArrowImage.Object.LocalScale = new(1, position > entry.LastSeenRank ? 1 : -1, 1);
            entry.LastRankChange = Clock.Time;
        }
        entry.LastSeenRank = position;
        // Evaluated only during an update, so the arrow goes with the first update after the 3
        // seconds.
        row.ArrowImage.Active = !_timedOut && Clock.Time <= entry.LastRankChange + ArrowDeltaActive;
    }

    private static void HideSlot(BattleStatusPlayerInfo row)
    {
        // Resets what UpdateRank may have set, since the slot could have held a player before.
        row.TeamSideBar.Active = row.FlagImage.Active = row.RankImage.Active = row.SkillImage.Active = false;
        row.Revenge.Active = row.ArrowImage.Active = false;
        row.HightlightOff();
        foreach (var text in (ReadOnlySpan<Label>)[row.NameText, row.ScoreText, row.KillsText, row.DeathsText, row.RankText])
            (text.Text, text.Color) = ("-", TeamsColor.Normal);
    }
}
