using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View.Hud;

/// <summary>The own flag to the left, the other one to the right, each at home or with who carries it.</summary>
public sealed class FlagsPanel : Widget
{
    private const float TipTime = 0.25f;

    private Image _localTeamFlag = null!;
    private Image _localTeamEnemyFlag = null!;
    private Image _enemyTeamFlag = null!;
    private Image _enemyTeamLocalFlag = null!;
    private Label _recoverFlagTip = null!;
    private double _tipEnd;

    public required AccoladesManager Accolades { get; init; }

    public required BattleAudio Audio { get; init; }

    /// <summary>Says that the own flag must come home first. It stands in the middle of the view.</summary>
    public Widget Tip => _recoverFlagTip;

    /// <summary>Both are at home.</summary>
    public void Reset()
    {
        Put(isOwn: true, home: true, carried: false);
        Put(isOwn: false, home: true, carried: false);
    }

    public void Stolen(bool isOwn) => Put(isOwn, home: false, carried: true, KillAccolades.FlagStolen, isGoodNews: !isOwn);

    public void Dropped(bool isOwn) => Put(isOwn, home: false, carried: false, KillAccolades.FlagDropped, isGoodNews: isOwn);

    public void Returned(bool isOwn, bool captured) =>
        Put(
            isOwn, home: true, carried: false,
            captured ? KillAccolades.FlagCaptured : KillAccolades.FlagRecovered,
            isGoodNews: isOwn != captured);

    /// <summary>Goes by itself unless it is told again and again.</summary>
    public void ShowTip(bool show)
    {
        _recoverFlagTip.Active = show;
        _tipEnd = Clock.Time + TipTime;
    }

    protected override void Build()
    {
        Children =
        [
            _localTeamFlag = Flag("flag", -60, Look.Ally), _enemyTeamLocalFlag = Flag("flag-carried", -60, Look.Ally),
            _enemyTeamFlag = Flag("flag", 60, Look.Enemy), _localTeamEnemyFlag = Flag("flag-carried", 60, Look.Enemy),
        ];
        _recoverFlagTip = new Label(Texts.RecoverFirst, Look.Strong with { Outline = 2, OutlineColor = Look.Night }) { Active = false };

        static Image Flag(string icon, float x, Color color) =>
            new(Icons.Get(icon)) { Position = new(x, 0), Size = new(48), Color = color, StopsPointer = false };
    }

    protected override void OnFrame()
    {
        if (_recoverFlagTip.Active && Clock.Time >= _tipEnd)
            _recoverFlagTip.Active = false;
    }

    /// <summary>The message of its accolade is the colour of the side whose flag it is.</summary>
    private void Put(bool isOwn, bool home, bool carried, KillAccolades accolade, bool isGoodNews)
    {
        Put(isOwn, home, carried);
        Accolades.ShowAccolade(accolade, 0, isOwn ? TeamsColor.AlliesHex : TeamsColor.EnemysHex);
        Audio.PlayFlagSound(isGoodNews);
    }

    private void Put(bool isOwn, bool home, bool carried)
    {
        if (isOwn)
            (_localTeamFlag.Active, _enemyTeamLocalFlag.Active) = (home, carried);
        else
            (_enemyTeamFlag.Active, _localTeamEnemyFlag.Active) = (home, carried);
    }
}
