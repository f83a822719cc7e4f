/*
 * Shows where both flags are and announces each change with an accolade and a sound. Each flag has
 * two pictures, one at its own side and one at the side that carries it; both are off while it
 * lies on the field. FlagStolen is given the thief's side, but FlagDropped and FlagReturned that
 * of the flag, so the same test for the own team means opposite flags.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;

namespace Duskroll.Battle.View.Hud;

// The flags of both sides. The message of their accolades is the colour of the side whose flag it is.
public sealed partial class GameHud
{
    private const float TipTime = 0.25f;

    private float _recoverTipTimer;

    public void FlagStolen(GameTeam thief)
    {
        var isOwn = thief == _localPlayerTeam;
        if (isOwn)
            (_localTeamEnemyFlag.Active, _enemyTeamFlag.Active) = (true, false);
        else
            (_localTeamFlag.Active, _enemyTeamLocalFlag.Active) = (false, true);
        TellOfFlag(KillAccolades.FlagStolen, isOwn ? TeamsColor.EnemysHex : TeamsColor.AlliesHex, isOwn);
    }

    public void FlagDropped(GameTeam flag)
    {
        var isOwn = flag == _localPlayerTeam;
        if (isOwn)
            _localTeamFlag.Active = _enemyTeamLocalFlag.Active = false;
        else
            _localTeamEnemyFlag.Active = _enemyTeamFlag.Active = false;
        TellOfFlag(KillAccolades.FlagDropped, isOwn ? TeamsColor.AlliesHex : TeamsColor.EnemysHex, isOwn);
    }

    public void FlagReturned(GameTeam flag, bool captured)
    {
        var isOwn = flag == _localPlayerTeam;
        if (isOwn)
            (_localTeamFlag.Active, _enemyTeamLocalFlag.Active) = (true, false);
        else
            (_localTeamEnemyFlag.Active, _enemyTeamFlag.Active) = (false, true);
        // Good news is the own flag recovered or the enemy's captured: true != false and false !=
        // true. The other two cases are equal and so bad.
        TellOfFlag(captured ? KillAccolades.FlagCaptured : KillAccolades.FlagRecovered, isOwn ? TeamsColor.AlliesHex : TeamsColor.EnemysHex, isOwn != captured);
    }

    /// Goes by itself unless it is told again and again.
    public void RecoverFlagTipState(bool show)
    {
        _recoverFlagTip.Active = show;
        // To keep the tip up, it has to be shown again within this quarter of a second.
        _recoverTipTimer = TipTime;
    }

    private void TellOfFlag(KillAccolades accolade, string color, bool isGoodNews)
    {
        ShowAccolade(accolade, 0, color);
        _battleAudio.PlayFlagSound(isGoodNews);
    }

    private void UpdateRecoverTip()
    {
        // The rules must be set before this runs, for the mode is read without a null check.
        if (_gameRules!.Mode != GameMode.CaptureTheFlag || _recoverTipTimer <= 0 || !_recoverFlagTip.Active)
            return;
        _recoverTipTimer -= Clock.Delta;
        if (_recoverTipTimer <= 0)
            (_recoverTipTimer, _recoverFlagTip.Active) = (0, false);
    }
}
