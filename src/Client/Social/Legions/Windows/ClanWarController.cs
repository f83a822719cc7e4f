using System.Collections;
using Duskroll.Engine.Storage;
using Duskroll.Engine.Text;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Social.Legions.Windows;

/// <summary>Fetches the legion's war while the menus are open: after each synchronisation, when the player changes the legion, and each
/// minute of the war, since the members go on fighting.</summary>
public sealed class ClanWarController : HomeController
{
    private static readonly TimeSpan _refreshTime = TimeSpan.FromMinutes(1);

    private LocalProfile? _profile;

    /// <summary>Start or end of the last war for which the synchronisation was requested, to request it only once.</summary>
    private DateTime _asked;
    private DateTime _fetched;
    private bool _isMateThere;
    private bool _isEnemyThere;

    /// <summary>Fetches the war again, for instance after a badge has changed.</summary>
    public void UpdateClanWar() => StartRoutine(GetClanWar());

    public void CheckClanWarRewards() => StartRoutine(CheckRewards());

    protected override void OnEnabled()
    {
        App.ServerSyncDone += Sync;
        App.ClanWarUpdated += AnnounceLobby;
        if (App.UserProfile != null)
            Sync();
    }

    protected override void OnDisabled()
    {
        App.ServerSyncDone -= Sync;
        App.ClanWarUpdated -= AnnounceLobby;
        Subscribe(null);
    }

    /// <summary>End of the running war, or start of the next one; null when that isn't known yet.</summary>
    private static DateTime? NextTurn => App.ClanWar is { valid: true } war ? war.endDate
        : App.ClanWarDate is { isWarDefinitionDay: true } date ? date.nextClanWarStartingDate
        : null;

    /// <summary>Synchronises when a war starts or ends, since the server only reports it then.</summary>
    protected override void OnFrame()
    {
        if (App.UserProfile is not { HasClan: true })
            return;
        var now = App.ServerTime;
        // Not only while a war is known: a failed request leaves none.
        if (App.ClanWarDate is { isWarBattleDay: true } && (now - _fetched).Duration() > _refreshTime
            && App.GetMetagameHandlerClient().IsConnected)
            UpdateClanWar();
        if (NextTurn is not { } turn || turn == _asked || now < turn + App.ClockTolerance)
            return;
        _asked = turn;
        App.ResyncServer();
    }

    private void Sync()
    {
        Subscribe(App.UserProfile);
        Fetch();
    }

    private void Fetch()
    {
        // The player may have been removed from the legion.
        if (App.UserProfile is { HasClan: false, PlayerClan: not null } && KnownLegion is { Length: > 0 } lost)
            App.ShowMessage(Texts.NoLongerIn.GetLocalized(Markup.Escape(lost)));
        KnownLegion = NameOfLegion;
        UpdateClanWar();
        CheckClanWarRewards();
    }

    /// <summary>Each synchronisation creates a new profile object to subscribe to.</summary>
    private void Subscribe(LocalProfile? profile)
    {
        _profile?.ClanChanged -= Fetch;
        _profile = profile;
        _profile?.ClanChanged += Fetch;
    }

    private static string NameOfLegion =>
        (App.UserProfile is { HasClan: true } profile ? profile.PlayerClan?.Clan?.name ?? profile.ClanName : null) ?? "";

    /// <summary>Name of the legion that the player was last seen in, or empty. Stored, since he can also be removed during a battle or
    /// while the game is closed.</summary>
    private static string KnownLegion
    {
        get => Kept.GetText(LegionKey);
        set => Kept.Set(LegionKey, value);
    }

    private static Preferences Kept => Host.Current.Get<Preferences>();

    private static string LegionKey => App.UserProfile!.KeyOf("Legion");

    /// <summary>Shows a message when the first member of the player's legion enters the lobby of the clash, or the first enemy: the clash
    /// also counts for a legion that doesn't come. The enemies' names stay hidden, so their legion is named.</summary>
    private void AnnounceLobby()
    {
        var (war, own) = (App.ClanWar, App.UserProfile?.PublicId);
        var players = war?.syncBattle?.lobby?.players ?? [];
        var mate = players.Find(player => player.clanId == war!.clanId);
        var isEnemyThere = players.Exists(player => player.clanId == war!.opponentId);
        string? name = null;
        if (mate != null && !_isMateThere && mate.publicId != own)
            name = App.ClanWarContributionsDict.GetValueOrDefault(war!.clanId)?.contributions?.Find(
                member => member.publicId == mate.publicId)?.name;
        else if (mate == null && isEnemyThere && !_isEnemyThere)
            name = war!.opponentName;
        (_isMateThere, _isEnemyThere) = (mate != null, isEnemyThere);
        if (name != null)
            App.ShowMessage(Texts.WaitsInLobby.GetLocalized(Markup.Escape(name)));
    }

    private IEnumerator GetClanWar()
    {
        _fetched = App.ServerTime;
        if (App.UserProfile is not { HasClan: true } profile)
        {
            (App.ClanWarFetchedFor, App.ClanWar) = (UniqueId.Empty, null);
            yield break;
        }
        yield return App.FetchClanWar(profile.ClanId);
        App.UserProfile?.Touch();
        if (App.ClanWar is not { } war)
            yield break;
        StartRoutine(UpdateClanContributions(war.clanId));
        StartRoutine(UpdateClanContributions(war.opponentId));
    }

    private static IEnumerator UpdateClanContributions(UniqueId clanId)
    {
        if (App.ClanWar == null)
            yield break;
        var answer = App.GetClanWarContributions(clanId);
        yield return answer;
        if (answer.Valid)
            Change(() => App.ClanWarContributionsDict[clanId] = answer.Result!);
    }

    /// <summary>Changes data and refreshes all widgets that show the player.</summary>
    private static void Change(Action change)
    {
        change();
        App.UserProfile?.Touch();
    }

    private static IEnumerator CheckRewards()
    {
        if (App.UserProfile is not { HasClan: true })
        {
            App.ClanWarRewards = null;
            yield break;
        }
        var answer = App.GetClanWarRewards();
        yield return answer;
        Change(() => App.ClanWarRewards = answer.Outcome);
    }
}
