using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Tracking;

namespace Duskroll.Battle.View.Hud;

/// <summary>Warns who stands still for too long, and then takes him out of a team's battle.</summary>
public sealed class IdleWatch : Component
{
    /// <summary>Nobody can tell the exact second: it is drawn for each battle.</summary>
    private const int ShortestIdleTime = 40;
    private const int LongestIdleTime = 60;

    /// <summary>In one line it would reach under the news of who was destroyed.</summary>
    private const int WarningWidth = 600;

    private Panel _idleWarning = null!;
    private float _onHookTime;
    private bool _canForceExit = true;
    private int _warningLevel;

    public required Action GiveUp { get; init; }

    /// <summary>It leaves the fight alone: it stands below the clock.</summary>
    public Widget Warning => _idleWarning;

    /// <summary>Seconds without a sign of the player. Whoever sees one sets it to 0: then he begins anew, and is warned anew before he is
    /// taken out.</summary>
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

    protected override void Build() => _idleWarning = new Panel(Look.BattlePlate with { Cut = Look.CutSmall })
    {
        StopsPointer = false, Active = false, Components = { new HorizontalLayout { Padding = new(24, 12) } },
        Children =
        [
            new Label(Texts.IdleMessage, Look.Strong with { Size = 24, Color = Look.AmberLight })
            {
                Width = WarningWidth, Align = Anchor.Centre,
            },
        ],
    };

    protected override void OnCreated() => _onHookTime = Host.Random.Range(ShortestIdleTime, LongestIdleTime);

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
