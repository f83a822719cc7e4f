/*
 * Shows for each flag whether it is at home, carried or dropped, and announces changes. Stolen,
 * Dropped and Returned first set the icons through Put and then send text and sound through Tell;
 * their isOwn says whose flag it is, not who acted. Build doesn't choose between the icons, so
 * Reset has to follow it for a true first state. The recovery hint is separate: ShowTip renews its
 * deadline, and OnFrame hides it when that has passed.
 */
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>State of both flags, the player's first: at home, dropped or carried.</summary>
public sealed class FlagsPanel : Widget
{
    private const float TipTime = 0.25f;

    /// <summary>
    /// The names start with the side that has the flag: _localTeamEnemyFlag is the enemy flag
    /// carried by the player's team.
    /// </summary>
    private Image _localTeamFlag = null!;
    private Image _localTeamEnemyFlag = null!;
    private Image _enemyTeamFlag = null!;
    private Image _enemyTeamLocalFlag = null!;
    private Label _recoverFlagTip = null!;
    private double _tipEnd;

    public required AccoladesManager Accolades { get; init; }

    public required BattleAudio Audio { get; init; }

    /// <summary>Hint that the own flag must be returned first, in the middle of the screen.</summary>
    public Widget Tip => _recoverFlagTip;

    /// <summary>Shows both flags at home.</summary>
    public void Reset()
    {
        // Uses Put alone, so a reset gives no message and no sound.
        Put(isOwn: true, home: true, carried: false);
        Put(isOwn: false, home: true, carried: false);
    }

    public void Stolen(bool isOwn)
    {
        Put(isOwn, home: false, carried: true);
        Tell(KillAccolades.FlagStolen, isOwn, isOwn ? Texts.OwnFlagStolen : Texts.EnemyFlagStolen, isGoodNews: !isOwn);
    }

    public void Dropped(bool isOwn)
    {
        Put(isOwn, home: false, carried: false);
        Tell(KillAccolades.FlagDropped, isOwn, isOwn ? Texts.OwnFlagDropped : Texts.EnemyFlagDropped, isGoodNews: isOwn);
    }

    public void Returned(bool isOwn, bool captured)
    {
        // The flag is at home again in both cases. Only the news differs: the own flag captured is
        // bad, but recovered is good.
        Put(isOwn, home: true, carried: false);
        if (captured)
            Tell(KillAccolades.FlagCaptured, isOwn, isOwn ? Texts.OwnFlagCaptured : Texts.EnemyFlagCaptured, isGoodNews: !isOwn);
        else
            Tell(KillAccolades.FlagRecovered, isOwn, isOwn ? Texts.OwnFlagRecovered : Texts.EnemyFlagRecovered, isGoodNews: isOwn);
    }

    /// <summary>Shows the hint, which disappears unless this is called repeatedly.</summary>
    public void ShowTip(bool show)
    {
        _recoverFlagTip.Active = show;
        // A call at 10 s keeps the hint until the first frame at or after 10.25 s, unless another
        // call renews it.
        _tipEnd = Clock.Time + TipTime;
    }

    protected override void Build()
    {
        Size = new(168, 48);
        Children =
        [
            _localTeamFlag = Flag("flag", -60, Look.Ally), _enemyTeamLocalFlag = Flag("flag-carried", -60, Look.Ally),
            _enemyTeamFlag = Flag("flag", 60, Look.Enemy), _localTeamEnemyFlag = Flag("flag-carried", 60, Look.Enemy),
        ];
        // Not one of the children: it has to be taken from Tip after Build and placed elsewhere.
        _recoverFlagTip = new Label(Texts.RecoverFirst, Look.Strong with { Outline = 2, OutlineColor = Look.Night }) { Active = false };

        static Image Flag(string icon, float x, Color color) =>
            new(Icons.Get(icon)) { Position = new(x, 0), Size = new(48), Color = color, StopsPointer = false };
    }

    protected override void OnFrame()
    {
        if (_recoverFlagTip.Active && Clock.Time >= _tipEnd)
            _recoverFlagTip.Active = false;
    }

    private void Tell(KillAccolades accolade, bool isOwn, string news, bool isGoodNews)
    {
        // The colour follows the flag's owner and the sound the outcome, so a stolen own flag has
        // the allies' colour but the sound for bad news.
        Accolades.ShowAccolade(accolade, 0, $"<color=#{(isOwn ? TeamsColor.AlliesHex : TeamsColor.EnemysHex)}>{news}</color>");
        Audio.PlayFlagSound(isGoodNews);
    }

    /// <summary>
    /// Both false means dropped and leaves the flag's place empty. Its two icons share one
    /// position, so home and carried must not both be true.
    /// </summary>
    private void Put(bool isOwn, bool home, bool carried)
    {
        if (isOwn)
            (_localTeamFlag.Active, _enemyTeamLocalFlag.Active) = (home, carried);
        else
            (_enemyTeamFlag.Active, _localTeamEnemyFlag.Active) = (home, carried);
    }
}
