using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Services.Ads;

namespace Duskroll.Shell;

/// <summary>Transfers what the player did offline into the profile that the server sends after a sign-in. Ignored when that is another
/// player's.</summary>
public sealed class OfflineProgress
{
    /// <summary>Minimum number of battles for the tutorial's crate to count as opened.</summary>
    private const int BattlesWithCrate = 3;

    private readonly UniqueId? _id;
    private readonly bool _tutorialDone;
    private readonly bool _battleTutorialDone;
    private readonly bool _crateTutorialDone;
    private readonly (Profile.BattleStats Stats, int Hard, int Soft) _afterBattle;

    /// <summary>True when the server has accepted an offline battle: its account is then newer than the profile.</summary>
    public bool IsAccountNewer { get; private set; }

    public OfflineProgress(LocalProfile? former)
    {
        if (former == null)
            return;
        _id = former.Id;
        (_tutorialDone, _battleTutorialDone) = (former.TutorialDone, former.BattleTutorialDone);
        _crateTutorialDone = former.ChestsTutorialDone && former.Stats.Battles > BattlesWithCrate;
        _afterBattle = (former.Stats, former.HardCurrency, former.SoftCurrency);
    }

    public IEnumerator ApplyTo(LocalProfile profile, List<PlacementData> watchedAds)
    {
        var isOurs = _id == UniqueId.Empty || _id == profile.Id;
        if (isOurs)
            ApplyTutorialsAndAds(profile, watchedAds);
        else
            watchedAds.Clear();
        yield return CountLastBattle();
        if (App.UnsentOfflineMatch is not { } unsent)
            yield break;
        Log.Info("Sending the last offline battle again");
        var sent = App.OfflineMatchEnd(unsent);
        yield return sent;
        if (sent.IsFaulted)
            yield break;
        IsAccountNewer |= sent.Result;
        // The server's values are older than the battle; after a refusal they are right. The statistics are set first: the money already
        // includes the rewards for the levels and ranks that they bring.
        if (sent.Result && isOurs)
            (profile.Stats, profile.HardCurrency, profile.SoftCurrency) = _afterBattle;
    }

    private IEnumerator CountLastBattle()
    {
        if (App.PendingExtraReward is not { } owed)
            yield break;
        var counted = App.RetryExtraReward(owed);
        yield return counted;
        IsAccountNewer = counted.Valid;
    }

    private void ApplyTutorialsAndAds(LocalProfile profile, List<PlacementData> watchedAds)
    {
        if (_tutorialDone && !profile.TutorialFinished)
            profile.TutorialDone = true;
        if (_battleTutorialDone)
            profile.BattleTutorialDone = true;
        if (_crateTutorialDone && !profile.ChestsTutorialDone)
            profile.TutorialChestOpenHandler(0);
        while (watchedAds is [var placement, ..])
        {
            // Removed first: an entry that can't be applied would fail every later sign-in.
            watchedAds.RemoveAt(0);
            profile.ApplyAdsRewards(placement);
            App.GetMetagameHandlerClient().WatchedAd(placement, App.ServerTime);
        }
    }
}
