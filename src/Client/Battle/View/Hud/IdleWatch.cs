using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Battle.View.Hud;

/// <summary>Warns inactive players and then removes them, in team death matches and Conquest. Other modes only report them.</summary>
public sealed class IdleWatch : Component
{
    /// <summary>Limits of the allowed inactivity in seconds; it is random for each battle, so that players can't time it.</summary>
    private const int MinIdleTime = 40;
    private const int MaxIdleTime = 60;

    /// <summary>Wraps into two lines, so that it doesn't reach the kill feed.</summary>
    private const int WarningWidth = 600;

    private Panel _idleWarning = null!;
    private float _onHookTime;
    private bool _canForceExit = true;
    private int _warningLevel;

    public required Action GiveUp { get; init; }

    /// <summary>The warning, which is placed below the clock.</summary>
    public Widget Warning => _idleWarning;

    /// <summary>Seconds since the last input. Setting it to 0 also clears the warning.</summary>
    public float LimitTime
    {
        get;
        set
        {
            field = value;
            if (value > 0)
                return;
            _warningLevel = 0;
            _idleWarning.Active = false;
        }
    }

    protected override void Build() => _idleWarning =
        new HudHint(new Label(Texts.IdleMessage, Look.Strong with { Size = 24, Color = Look.AmberLight })
        {
            Width = WarningWidth, Align = Anchor.Centre,
        });

    protected override void OnCreated() => _onHookTime = Host.Random.Range(MinIdleTime, MaxIdleTime);

    protected override void OnFrame()
    {
        var battle = App.NetworkManager;
        if (battle.LocalController is { IsAlive: true } && battle.ClientState.Status == ClientState.StatusType.Connected)
            LimitTime += Clock.Delta;
        if (LimitTime < _onHookTime || !_canForceExit)
            return;
        var inTeam = battle.GameRules?.Mode is GameMode.DeathMatch or GameMode.Conquest;
        if (_warningLevel == 0)
        {
            LimitTime = 0;
            _warningLevel = 1;
            _idleWarning.Active = inTeam;
            Analytics.OnHookWarnAndExit(inTeam ? "Group_Warn" : "Single_Warn");
            return;
        }
        _canForceExit = false;
        if (inTeam)
        {
            GiveUp();
            if (App.UserProfile is LocalProfile player)
                player.IsOnHook = true;
        }
        Analytics.OnHookWarnAndExit(inTeam ? "Group_Exit" : "Single_Exit");
    }
}
