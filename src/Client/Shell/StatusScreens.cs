using Duskroll.Data;
using Duskroll.Engine.Interface;

namespace Duskroll.Shell;

/// <summary>What the player sees while the game connects, and when it can't. It lies over all scenes and outlives them.</summary>
public sealed class StatusScreens : Widget
{
    private const int InFrontOfScenes = 1100;
    private const int LongestBanToTell = 365;

    private Connecting _connecting = null!;
    private ConnectingAfterBattle _resyncingAfterBattle = null!;
    private Maintenance _newMaintenance = null!;
    private GameUpdate _forceUpdate = null!;
    private NoticeScreen _maintenance = null!;
    private NoticeScreen _banned = null!;
    private GameKick _kicked = null!;
    private bool _connectSilent;

    /// <summary>Pressed on the screens that don't go by themselves.</summary>
    public Action? Retry { get; set; }

    public Action? ComeBack { get; set; }

    /// <summary>How far the way to the server is gone: 1 calling it, 2 it answers, 3 there is an outcome; 0 when nobody is on it.</summary>
    public int Connecting
    {
        get => Current.Step;
        set
        {
            if (value > 0)
            {
                Current.Show(value, App.State is App.AppState.Menus or App.AppState.Battle, _connectSilent);
                return;
            }
            Current.Hide();
            (_connectSilent, IsResyncingAfterBattle) = (false, false);
        }
    }

    /// <summary>Connects unseen, as long as something better is to be seen.</summary>
    public bool ConnectSilent
    {
        set
        {
            _connectSilent = value;
            if (!value)
                Connecting = Connecting;
        }
    }

    /// <summary>The next connection tells which battle it follows.</summary>
    public bool IsResyncingAfterBattle { get; private set; }

    /// <summary>The server doesn't answer.</summary>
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

    /// <summary>Game and server don't understand each other, and which of them is the older one.</summary>
    public void ShowUpdate(bool isServerOld) => (_forceUpdate.IsServerOld, ForceUpdate) = (isServerOld, true);

    public bool ForceUpdate { get => _forceUpdate.Object.Active; set => _forceUpdate.Object.Active = value; }

    public bool Maintenance { get => _maintenance.Object.Active; set => _maintenance.Object.Active = value; }

    public bool Banned { get => _banned.Object.Active; set => _banned.Object.Active = value; }

    public bool Kicked { get => _kicked.Object.Active; set => _kicked.Object.Active = value; }

    public bool IsNoticeShown => _newMaintenance.Object.Active;

    /// <summary>A ban that takes longer than a year has no end worth telling.</summary>
    public TimeSpan BannedEndTime
    {
        set => _banned.Sentence = value.TotalDays <= LongestBanToTell
            ? Texts.OffDutyUntil.GetLocalized(Utils.FormatTimeSpan(value))
            : Texts.OffDutyForLong;
    }

    private Connecting Current => IsResyncingAfterBattle ? _resyncingAfterBattle : _connecting;

    /// <summary>Puts them over the scenes of a run.</summary>
    public static StatusScreens Make(Scene scene)
    {
        var screens = new StatusScreens();
        scene.Host.Put(screens);
        scene.Add(new Canvas { Order = InFrontOfScenes, Children = [screens] });
        return screens;
    }

    /// <summary>The next connection follows a battle in which a life was all one had; none when its map isn't known.</summary>
    public void ShowReturn(PlayData? play)
    {
        IsResyncingAfterBattle = true;
        _resyncingAfterBattle.LastBattlePlayData = play;
    }

    public void TellNextTry(float seconds) => Current.TellNextTry(seconds);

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
            _maintenance = new NoticeScreen(Texts.WorkshopIsOpen)
            {
                Headline = Texts.BackSoon, Sentence = Texts.BackSoonMore, Action = Texts.TryAgain, Pressed = () => Retry?.Invoke(),
            },
            _banned = new NoticeScreen(Texts.BannedTitle) { Headline = Texts.OffDuty },
            _kicked = new GameKick { Pressed = () => ComeBack?.Invoke() },
        ];
    }
}
