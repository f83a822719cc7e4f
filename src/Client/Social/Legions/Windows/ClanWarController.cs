using System.Collections;
using Duskroll.Engine.Text;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Social.Legions.Windows;

/// <summary>Keeps what is known of the war up to date while the menus are open: after each synchronisation, and when the player's legion
/// is another one.</summary>
public sealed class ClanWarController : HomeController
{
    /// <summary>The clocks differ a little, and the server has to be there first.</summary>
    private static readonly TimeSpan _grace = TimeSpan.FromSeconds(2);

    private LocalProfile? _profile;
    private string? _legion;

    /// <summary>The war whose beginning was asked about: once is enough.</summary>
    private DateTime _asked;
    private bool _hasLobby;

    /// <summary>Fetches the war anew, for instance when a badge has changed.</summary>
    public void UpdateClanWar() => StartRoutine(GetClanWar());

    public void CheckClanWarRewards() => StartRoutine(CheckRewards());

    protected override void OnEnabled()
    {
        App.ServerSyncDone += Sync;
        App.ClanWarUpdated += CallToLobby;
        if (App.UserProfile != null)
            Sync();
    }

    protected override void OnDisabled()
    {
        App.ServerSyncDone -= Sync;
        App.ClanWarUpdated -= CallToLobby;
        Follow(null);
    }

    /// <summary>Only a synchronisation tells that the war has begun, whatever the player looks at meanwhile.</summary>
    protected override void OnFrame()
    {
        if (App.ClanWarDate is not { isWarDefinitionDay: true, nextClanWarStartingDate: { } start } || start == _asked
            || App.ServerTime < start + _grace || App.UserProfile is not { HasClan: true })
            return;
        _asked = start;
        App.ResyncServer();
    }

    private void Sync()
    {
        Follow(App.UserProfile);
        _legion = NameOfLegion;
        Fetch();
    }

    private void Fetch()
    {
        // He may have been sent away.
        if (App.UserProfile is { HasClan: false } && _legion != null)
            App.ShowMessage(Texts.NoLongerIn.GetLocalized(Markup.Escape(_legion)));
        _legion = NameOfLegion;
        UpdateClanWar();
        CheckClanWarRewards();
    }

    /// <summary>Each synchronisation brings a new profile: the former one tells nothing any more.</summary>
    private void Follow(LocalProfile? profile)
    {
        _profile?.ClanChanged -= Fetch;
        _profile = profile;
        _profile?.ClanChanged += Fetch;
    }

    private static string? NameOfLegion =>
        App.UserProfile is { HasClan: true } profile ? profile.PlayerClan?.Clan?.name ?? profile.ClanName : null;

    /// <summary>The first of the own legion who comes to the common battle's lobby calls the others.</summary>
    private void CallToLobby()
    {
        var (war, own) = (App.ClanWar, App.UserProfile?.PublicId);
        var there = war?.syncBattle?.lobby?.players?.FindAll(player => player.clanId == war.clanId) ?? [];
        var isNew = there.Count > 0 && !_hasLobby;
        _hasLobby = there.Count > 0;
        if (isNew && there[0].publicId != own && App.ClanWarContributionsDict.GetValueOrDefault(war!.clanId)?.contributions?.Find(
            member => member.publicId == there[0].publicId)?.name is { } name)
            App.ShowMessage(Texts.WaitsInLobby.GetLocalized(Markup.Escape(name)));
    }

    private IEnumerator GetClanWar()
    {
        if (App.UserProfile is not { HasClan: true } profile)
        {
            App.ClanWar = null;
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
            Take(() => App.ClanWarContributionsDict[clanId] = answer.Result!);
    }

    /// <summary>Whoever shows the player shows this, too.</summary>
    private static void Take(Action take)
    {
        take();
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
        Take(() => App.ClanWarRewards = answer.Outcome);
    }
}
