using Duskroll.Data;
using Duskroll.Engine.Interface;

namespace Duskroll.Shell;

/// <summary>Connection progress and the notices that block the game. Drawn over all scenes, and kept when they change.</summary>
public sealed class StatusScreens : Widget
{
    private const int InFrontOfScenes = 1100;
    private const int MaxBanDays = 365;

    private Connecting _connecting = null!;
    private ConnectingAfterBattle _resyncingAfterBattle = null!;
    private Maintenance _newMaintenance = null!;
    private GameUpdate _forceUpdate = null!;
    private NoticeScreen _maintenance = null!;
    private NoticeScreen _banned = null!;
    private GameKick _kicked = null!;
    private bool _connectSilent;

    /// <summary>Called by the buttons that reconnect.</summary>
    public Action? Retry { get; set; }

    public Action? ReconnectAfterKick { get; set; }

    /// <summary>Step of the connection: 1 connecting, 2 connected, 3 finished; 0 hides the progress.</summary>
    public int Connecting
    {
        get => Current.Step;
        set => ShowStep(value);
    }

    /// <summary>Hides the connection's progress while another picture is shown.</summary>
    public bool ConnectSilent
    {
        set
        {
            _connectSilent = value;
            if (!value)
                ShowStep(Connecting);
        }
    }

    /// <summary>True when the next connection follows a battle.</summary>
    public bool IsResyncingAfterBattle { get; private set; }

    /// <summary>True when the server doesn't answer.</summary>
    public bool ConnectionError
    {
        get => Current.IsOffline;
        set
        {
            if (value)
                _connectSilent = false;
            Current.IsOffline = value;
        }
    }

    /// <summary>Shows that game and server have different versions, and which one is older.</summary>
    public void ShowUpdate(bool isServerOld) => (_forceUpdate.IsServerOld, ForceUpdate) = (isServerOld, true);

    public bool ForceUpdate { get => _forceUpdate.Object.Active; set => _forceUpdate.Object.Active = value; }

    public bool Maintenance
    {
        get => _maintenance.Object.Active;
        set
        {
            (_maintenance.Headline, _maintenance.Sentence, _maintenance.Action) = (Texts.BackSoon, Texts.BackSoonMore, Texts.TryAgain);
            _maintenance.Object.Active = value;
        }
    }

    public bool Banned
    {
        get => _banned.Object.Active;
        set => (_banned.Headline, _banned.Object.Active) = (Texts.OffDuty, value);
    }

    public bool Kicked { get => _kicked.Object.Active; set => _kicked.Object.Active = value; }

    public bool IsNoticeShown => _newMaintenance.Object.Active;

    /// <summary>Time until the ban ends. Beyond a year the screen doesn't name it.</summary>
    public TimeSpan BannedEndTime
    {
        set => _banned.Sentence = value.TotalDays <= MaxBanDays
            ? Texts.OffDutyUntil.GetLocalized(Utils.FormatTimeSpan(value).TrimEnd())
            : Texts.OffDutyForLong;
    }

    private Connecting Current => IsResyncingAfterBattle ? _resyncingAfterBattle : _connecting;

    /// <summary>Creates the screens in a scene.</summary>
    public static StatusScreens Make(Scene scene)
    {
        var screens = new StatusScreens();
        scene.Host.Put(screens);
        scene.Add(new Canvas { Order = InFrontOfScenes, Children = [screens] });
        return screens;
    }

    /// <summary>Shows the battle on the next connection's progress; null when its map is unknown.</summary>
    public void ShowBattleReturn(PlayData? play)
    {
        IsResyncingAfterBattle = true;
        _resyncingAfterBattle.LastBattlePlayData = play;
    }

    public void ShowNextRetry(float seconds) => Current.ShowNextRetry(seconds);

    public void ShowNotice(MaintenanceInfo notice) => _newMaintenance.Setup(notice);

    public void ShowKick(App.KickReason reason)
    {
        _kicked.SetReason(reason);
        Kicked = true;
    }

    protected override void Build()
    {
        Anchor = Anchor.Fill;
        Children =
        [
            _connecting = new Connecting(),
            _resyncingAfterBattle = new ConnectingAfterBattle(),
            _newMaintenance = new Maintenance(),
            _forceUpdate = new GameUpdate { Retry = () => Retry?.Invoke() },
            _maintenance = new NoticeScreen(Texts.WorkshopIsOpen) { Pressed = () => Retry?.Invoke() },
            _banned = new NoticeScreen(Texts.BannedTitle),
            _kicked = new GameKick { Pressed = () => ReconnectAfterKick?.Invoke() },
        ];
    }

    private void ShowStep(int step)
    {
        if (step > 0)
        {
            Current.Show(step, App.State is App.AppState.Menus or App.AppState.Battle, _connectSilent);
            return;
        }
        Current.Hide();
        (_connectSilent, IsResyncingAfterBattle) = (false, false);
    }
}
