using System.Collections;
using Duskroll.Home;
using Duskroll.Players;

namespace Duskroll.Social.Legions.Windows;

/// Keeps what is known of the war up to date while the menus are open: after each synchronisation, and when the player's legion
/// is another one.
public sealed class ClanWarController : HomeController
{
    private LocalProfile? _profile;

    /// Fetches the war anew, for instance when a badge has changed.
    public void UpdateClanWar() => StartRoutine(GetClanWar());

    public void CheckClanWarRewards() => StartRoutine(CheckRewards());

    protected override void OnEnabled()
    {
        App.ServerSyncDone += Sync;
        if (App.UserProfile != null)
            Sync();
    }

    protected override void OnDisabled()
    {
        App.ServerSyncDone -= Sync;
        Follow(null);
    }

    private void Sync()
    {
        Follow(App.UserProfile);
        Fetch();
    }

    private void Fetch()
    {
        UpdateClanWar();
        CheckClanWarRewards();
    }

    /// Each synchronisation brings a new profile: the former one tells nothing any more.
    private void Follow(LocalProfile? profile)
    {
        _profile?.ClanChanged -= Fetch;
        _profile = profile;
        _profile?.ClanChanged += Fetch;
    }

    private IEnumerator GetClanWar()
    {
        if (App.UserProfile is not { HasClan: true } profile)
        {
            App.ClanWar = null;
            yield break;
        }
        var answer = App.GetCurrentClanWar(profile.ClanId);
        yield return answer;
        Take(() => App.ClanWar = answer.Outcome);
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

    /// Whoever shows the player shows this, too.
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
