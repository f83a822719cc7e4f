using Duskroll.Battle.Net;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Social.Legions;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Lobby in which two clans gather for a war battle. The opponents' names are revealed when the countdown starts.</summary>
public sealed class SyncBattleLobbyWindow : ProfileWindow
{
    /// <summary>Seconds that the server may take to list the player in the lobby.</summary>
    private const float SecondsToAppear = 3;

    private readonly SyncBattleLobbyClan _myClan = new(hidesNames: false)
    {
        Anchor = Anchor.TopLeft, Position = new(40, -250), Size = new(760, 508),
    };
    private readonly SyncBattleLobbyClan _opponentClan = new(hidesNames: true)
    {
        Anchor = Anchor.TopRight, Position = new(-40, -250), Size = new(760, 508),
    };
    private readonly CardTile[] _equipCardItems =
        [.. Enumerable.Range(0, Profile.LoadoutSlots).Select(static _ => new CardTile(height: 150))];
    private Label _statusLabel = null!;
    private SmallButton _leaveLobbyButton = null!;
    private UIScreen? _screen;
    private double _seenAt;

    /// <summary>True from the start of the countdown on, when nobody can leave any more.</summary>
    public bool IsBeginning { get; private set; }

    public override UIScreen Screen => _screen ??= new SceneObject("Lobby").Add(new UIScreen { Windows = { this } });

    public override void Show()
    {
        base.Show();
        (IsBeginning, _leaveLobbyButton.Active, _statusLabel.Text, _seenAt) = (false, true, Texts.WaitingForPlayers, Clock.UnscaledTime);
        Screen.AllowEscape = true;
        UpdateUI();
        Refresh();
    }

    public void UpdateUI()
    {
        if (!Active || App.ClanWar is not { } war)
            return;
        _myClan.Setup(war.clanId);
        _opponentClan.Setup(war.opponentId);
    }

    /// <summary>Shows the countdown. From its start on nobody can leave or change cards, since the room is open, and the opponents are
    /// revealed. With 0 it was called off for this player.</summary>
    public void SyncBattleStart(int remainingSeconds)
    {
        if (remainingSeconds == 0)
        {
            if (IsBeginning && Active && App.ScreenManager is { } menus)
                menus.ShowScreen(menus.BootScreen);
            return;
        }
        // Each second, since the player may come back to the cards from the store.
        App.ScreenManager?.Take<QuickEquipPowerUpCards>().BackIfOnTop();
        _statusLabel.Text = Texts.BattleStartsIn.GetLocalized($"{remainingSeconds}");
        (IsBeginning, _leaveLobbyButton.Active, Screen.AllowEscape) = (true, false, false);
        Refresh();
        _opponentClan.RevealPlayers();
    }

    public void LeaveLobby() => Back();

    public override void Back()
    {
        if (!IsBeginning)
            base.Back();
    }

    /// <summary>Leaves the lobby when its screen is closed, but not while another screen covers it.</summary>
    public override void Dismiss()
    {
        if (ActiveInScene && !IsBeginning && App.ScreenManager?.Screens.Contains(Screen) == false)
            LeaveOnServer();
        base.Dismiss();
    }

    /// <summary>Closes the lobby when the server no longer lists the player, for example after its restart.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (IsBeginning || App.ClanWar is { IsInBattleLobby: true })
        {
            _seenAt = Clock.UnscaledTime;
        }
        else if (Clock.UnscaledTime - _seenAt > SecondsToAppear && App.ScreenManager?.IsOnTop(this) == true && !Dismissing)
        {
            // The clash may go on without a player who has left his legion, and who has been told so.
            if (App.UserProfile is { HasClan: true })
                App.ShowWarningMessage(
                    App.ClanWar is { syncBattle.isFought: true } ? Social.Legions.Texts.ClashNotNow : Texts.ClashCalledOff);
            Back();
        }
    }

    protected override void Build()
    {
        Children =
        [
            new ScreenFrame(this, Texts.WarBattle),
            _myClan, _opponentClan,
            new Label(Texts.Against, Look.Title with { Size = 60 }) { Anchor = Anchor.Top, Position = new(0, -440), Wraps = false },
            new Panel(Look.Plate)
            {
                Anchor = Anchor.BottomEdge, Margins = new(40, 0, 40, 40), Height = 184, Children =
                [
                    new HorizontalLayout
                    {
                        Anchor = Anchor.Left, Position = new(28, 0), Height = 150, Spacing = 28, Align = Anchor.Left, Stretch = false,
                        Children = _equipCardItems,
                    },
                    _statusLabel = new Label(Look.Heading with { Size = 40 })
                    {
                        Anchor = Anchor.Centre, Size = new(760, 60), Align = Anchor.Centre,
                    },
                    _leaveLobbyButton = new SmallButton(Texts.LeaveLobby)
                    {
                        Anchor = Anchor.Right, Position = new(-28, 0), Size = new(300, 96), Clicked = LeaveLobby,
                    },
                ],
            },
        ];
    }

    protected override void Refresh(LocalProfile profile)
    {
        for (var i = 0; i < Profile.LoadoutSlots; i++)
        {
            var slot = i;
            (_equipCardItems[i].Picture, _equipCardItems[i].Clicked) =
                (profile.BattleDeck?.ElementAtOrDefault(i)?.Thumbnail, () => QuickEquip.Open<QuickEquipPowerUpCards>(slot));
            _equipCardItems[i].Interactable = !IsBeginning;
        }
    }

    protected override void OnStart()
    {
        App.ClanWarUpdated += UpdateUI;
        App.SyncBattleStartInSeconds += SyncBattleStart;
        App.NetworkManager.ConnectToServerResultEvent += ConnectToServerResult;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (!App.IsValid)
            return;
        App.ServerSyncDone -= LeaveAgain;
        App.ClanWarUpdated -= UpdateUI;
        App.SyncBattleStartInSeconds -= SyncBattleStart;
        App.NetworkManager.ConnectToServerResultEvent -= ConnectToServerResult;
    }

    /// <summary>Repeats the request after a lost connection. Otherwise the clash would call a player who has left.</summary>
    private void LeaveOnServer() => App.LeaveSyncBattleLobby().OnFinished((Task left) =>
    {
        if (left.IsFaulted && this.Exists())
            App.ServerSyncDone += LeaveAgain;
    });

    private void LeaveAgain()
    {
        App.ServerSyncDone -= LeaveAgain;
        if (!ActiveInScene && App.ClanWar is { IsInBattleLobby: true })
            LeaveOnServer();
    }

    /// <summary>Ignores connections to other battles.</summary>
    private void ConnectToServerResult(bool success, short errorCode)
    {
        if (success || !Active || App.ScreenManager is not { } menus)
            return;
        // Going back leaves the lobby by itself, except during the countdown.
        if (IsBeginning)
            LeaveOnServer();
        menus.ShowScreen(menus.BootScreen);
        // The search would show the reason, but closes as well.
        App.ShowWarningMessage(StartBattleController.DescribeFailure(errorCode));
    }
}
