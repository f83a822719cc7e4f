using System.Collections;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Players.Records.Clans;
using Duskroll.Players.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>Another legion: its members, its wars and the way to join it.</summary>
public sealed partial class LegionWindow : ProfileWindow
{
    private static readonly Parade.View _view = new(new(0.3f, 2.3f, -15.5f), new(2.2f, 0.85f, 0), 44);
    private static readonly (Vector2 Place, float Yaw)[] _places =
    [
        (new(0.1f, -0.6f), 158), (new(-2.6f, 8), 160), (new(5.2f, 8.4f), 162), (new(1.9f, 16), 162),
    ];

    /// <summary>Seconds between two updates of the time until the player may apply again.</summary>
    private const float RefreshTime = 10;

    private UniqueId _clanId;
    private Clan? _clan;
    private List<LegionMember> _memberInfos = [];
    private ClanWarResults? _clanWarResults;
    private Action? _joining;
    private bool _isShown;
    private DelayedCall? _timer;

    /// <summary>Its own screen, which replaces the current one.</summary>
    public override UIScreen Screen => field ??= new SceneObject("Other legion").Add(new UIScreen { Windows = { this } });

    /// <summary>Opens a legion, or the player's own page when it is the player's. Returns a routine to wait for, or null.
    /// <paramref name="joining"/> is called when the player asks to join.</summary>
    public static IEnumerator? Open(UniqueId clanId, Action? joining = null)
    {
        if (App.ScreenManager is not { } menus)
            return null;
        if (App.UserProfile is { HasClan: true } profile && profile.ClanId == clanId)
        {
            LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.Legion);
            return null;
        }
        var below = menus.Top;
        return App.GetClan(clanId).Then(clan =>
        {
            // The player may have opened another screen meanwhile.
            if (!menus.Exists() || menus.Top != below)
                return;
            var window = menus.Take<LegionWindow>();
            window.Init(clanId, clan!);
            window._joining = joining;
            menus.ShowScreen(window.Screen);
        });
    }

    public void Init(UniqueId clanId, Clan clan)
    {
        (_clanId, _clan, _memberInfos, _clanWarResults) = (clanId, clan, LegionMember.Of(clan), null);
        _tabs.Open = 0;
        App.GetLastClanWarsResults(clanId).Then(results =>
        {
            if (_clanId == clanId)
                _clanWarResults = results;
            if (this.Exists())
                Refresh();
        });
        Refresh();
    }

    public override void Show()
    {
        base.Show();
        _banner.Unroll();
        _isShown = false;
        _timer?.Cancel();
        _timer = Every(RefreshTime, RefreshTime, Refresh);
    }

    public override void Dismiss()
    {
        base.Dismiss();
        _timer?.Cancel();
        Parade.Current?.End();
    }

    /// <summary>Shows the tanks again after a profile above this screen has used their place.</summary>
    protected override void OnFrame()
    {
        var isTop = !Dismissing && App.ScreenManager?.Top == Screen;
        if (isTop && !_isShown)
            ShowColumn();
        _isShown = isTop;
    }

    protected override void Refresh(LocalProfile profile)
    {
        if (_clan is not { } clan)
            return;
        // The player has been accepted meanwhile.
        if (profile.HasClan && profile.ClanId == _clanId)
        {
            ShowLegionScreen();
            return;
        }
        ShowClan(clan);
        ShowOffer(JoinOffer.Of(profile, clan, App.Clan));
        ShowLists();
    }

    /// <summary>Opens the page of the player's legion, and removes this screen from the history.</summary>
    private void ShowLegionScreen()
    {
        LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.Legion);
        App.ScreenManager?.Forget(Screen);
    }

    /// <summary>The button waits until the new state is visible, so that nobody applies twice.</summary>
    private IEnumerator JoinClanPressed()
    {
        _joining.Raise();
        var request = App.ApplyForMembership(_clanId);
        yield return request;
        request.Demand();
        yield return ReloadLegion();
    }

    private IEnumerator AnswerInvitation(bool isComing)
    {
        var request = App.ApproveOrDenyMembershipInvitation(_clanId, isComing);
        yield return request;
        request.Demand();
        if (!isComing)
            BackIfOnTop();
        yield return ReloadLegion();
    }

    /// <summary>Fetches the legion again and updates the player's own lists.</summary>
    private Task ReloadLegion()
    {
        App.UpdatePlayerClan();
        var id = _clanId;
        return App.GetClan(id).Then(clan =>
        {
            if (!this.Exists() || _clanId != id)
                return;
            (_clan, _memberInfos) = (clan, LegionMember.Of(clan!));
            // Refreshes now rather than in the next frame, when the button could be clicked again.
            if (App.UserProfile is { } profile)
                Refresh(profile);
        });
    }

    /// <summary>Shows the tanks of the best members.</summary>
    private void ShowColumn()
    {
        var tanks = new LegionTanks(_clan?.metadata?.icon?.background ?? default, _clan?.metadata?.icon?.pattern ?? default);
        Parade.Current?.Show(
            _view, [.. _memberInfos.Take(_places.Length).Zip(_places, (member, at) => tanks.Place(member.Rank, member.PublicId, at))]);
    }
}
