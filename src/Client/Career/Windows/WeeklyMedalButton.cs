/*
 * Puts the medal that is reset by the league on the home screen and leads to the league's
 * progression. Refresh looks the medal up in the profile, and IsThere depends on the result, so
 * the button is absent until a refresh has found one.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>The player's medal, shown until the end of the league's week.</summary>
[HomePart(HomeEdge.Right, 80)]
public sealed class WeeklyMedalButton() : HomeButton("cup", "")
{
    private MedalData? _medal;

    public override bool IsThere => _medal != null;

    protected override void Open(ScreenManager menus) => menus.ShowScreen(menus.Take<LeagueProgressionPopUp>().Screen);

    protected override void Refresh(LocalProfile profile)
    {
        _medal = profile.Medals?.Find(static medal => medal.ResetByLeague);
        if (_medal != null)
            (Icon, Caption, Time.Until) = (_medal.Sprite, _medal.Title, profile.NextLeagueReset);
    }
}
