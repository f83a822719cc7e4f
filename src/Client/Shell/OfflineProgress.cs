using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Services.Ads;

namespace Duskroll.Shell;

/// <summary>What a player did while the server could not hear of it, on its way into the profile that the server sends. Another
/// player's profile gets none of it.</summary>
public sealed class OfflineProgress
{
    /// <summary>So many battles were fought before the tutorial's crate counts as opened.</summary>
    private const int BattlesWithCrate = 3;

    private readonly UniqueId? _id;
    private readonly bool _tutorialDone;
    private readonly bool _battleTutorialDone;
    private readonly bool _crateTutorialDone;
    private readonly (Profile.BattleStats Stats, int Hard, int Soft) _afterBattle;

    /// <summary>The server has taken over a battle: its account holds more now than the profile that it sent before.</summary>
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

    public IEnumerator CarryInto(LocalProfile profile, List<PlacementData> watchedAds)
    {
        var isOurs = _id == UniqueId.Empty || _id == profile.Id;
        if (isOurs)
            CarryTeachingAndAds(profile, watchedAds);
        else
            watchedAds.Clear();
        if (!isOurs && App.UnsentOfflineMatch?.UserId == UniqueId.Empty)
            App.ClearUnsentOfflineMatch();
        yield return CountLastBattle();
        // Another player's battle waits until he is back.
        if (App.UnsentOfflineMatch is not { } unsent || (unsent.UserId != UniqueId.Empty && unsent.UserId != profile.Id))
            yield break;
        Log.Info("The last offline battle is told to the server again");
        // The first battle was fought before there was an account.
        if (unsent.UserId == UniqueId.Empty)
            (unsent.UserId, unsent.UserPublicId) = (profile.Id, profile.PublicId);
        var sent = App.OfflineMatchEnd(unsent);
        yield return sent;
        // Without an answer it is told again by the next connection.
        if (sent.IsFaulted)
            yield break;
        App.ClearUnsentOfflineMatch();
        IsAccountNewer |= sent.Result;
        // The server's values are from before the battle. After a refusal they are the right ones. The statistics go first: the
        // gifts of the ranks and levels that they bring are in the money already.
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

    private void CarryTeachingAndAds(LocalProfile profile, List<PlacementData> watchedAds)
    {
        if (_tutorialDone && !profile.TutorialFinished)
            profile.TutorialDone = true;
        if (_battleTutorialDone)
            profile.BattleTutorialDone = true;
        if (_crateTutorialDone && !profile.ChestsTutorialDone)
            profile.TutorialChestOpenHandler(0);
        while (watchedAds is [var placement, ..])
        {
            // Gone first: one that can't be applied would stand in the way of every later connection.
            watchedAds.RemoveAt(0);
            profile.ApplyAdsRewards(placement);
            App.GetMetagameHandlerClient().WatchedAd(placement, App.ServerTime);
        }
    }
}
